/*
 * Lays out the same table entries in two ways: as tiles placed on a canvas of the plan's size, or
 * as sorted cards. Both pass the actions through unchanged and hand down single fields of a table
 * rather than the table itself.
 */
import type { ReactNode } from 'react';
import type { FloorState } from '../floor-data/floorState';
import { FloorPlanNode } from './FloorPlanNode';
import type { TableViewEntry } from './shownTables';
import { TableCard } from './TableCard';
import { compareTableCards } from './tableState';
import type { TileActions } from './tile';
import './FloorViews.css';

interface ViewProps extends TileActions {
  entries: readonly TableViewEntry[];
}

/**
 * The canvas takes its width and height straight from planSize, in the same pixels as the
 * positions of the tiles.
 */
export function PlanView({ entries, planSize, ...actions }: ViewProps & Pick<FloorState, 'planSize'>) {
  return (
    <div className="plan-canvas" style={planSize}>
      {entries.map(({ table: { id, name, seats, shape, posX, posY, width, height }, state, waiterName }) => (
        <FloorPlanNode
          key={id}
          {...{ id, name, seats, shape, posX, posY, width, height, state, waiterName }}
          {...actions}
        />
      ))}
    </div>
  );
}

interface ListViewProps extends ViewProps {
  areaName?: string;
  /** Further cards, after the tables. */
  children: ReactNode;
}

export function ListView({ entries, areaName, children, ...actions }: ListViewProps) {
  // The sort works on the new array made by map, so the parent's entries keep their order. Name
  // and ampel are lifted to the top level for compareTableCards.
  const cards = entries
    .map((entry) => ({ entry, name: entry.table.name, ampel: entry.state.ampel }))
    .sort(compareTableCards);

  return (
    <div className="table-cards">
      {cards.map(({ entry: { table, ...shown }, name, ampel }) => (
        // With the state in the key a card that moves up is drawn anew; otherwise React would move all that it passes.
        <TableCard
          key={`${ampel} ${table.id}`}
          id={table.id}
          name={name}
          seats={table.seats}
          areaName={areaName}
          {...shown}
          {...actions}
        />
      ))}
      {children}
    </div>
  );
}
