/*
 * Draws one table at its place on the floor plan, with one button that opens it and another for
 * further actions. The texts come from tileTexts, and the label names more than the tile has room
 * to draw. Through memo and sameTile a tile without changes is not drawn again.
 */
import { type CSSProperties, memo } from 'react';
import type { FloorTable } from '../../../core/api/tables';
import { useTranslator } from '../../../core/i18n/translator';
import { Money } from '../../../ui/Money';
import { Face, FaceTitle, joined } from '../Face';
import { TABLE_STATE_GLYPHS } from './tableState';
import { lookOf, MoreButton, sameTile, type TileProps, tileTexts } from './tile';
import './FloorPlanNode.css';

/**
 * At a height of 95 the waiter is named only in the label, from 96 on the tile as well.
 */
const STAFF_NAME_MIN_HEIGHT = 96;
/**
 * A name of six characters still gets the normal style, one of seven the long one.
 */
const SHORT_NAME_LENGTH = 6;

type FloorPlanNodeProps = TileProps & Pick<FloorTable, 'shape' | 'posX' | 'posY' | 'width' | 'height'>;

export const FloorPlanNode = memo(function FloorPlanNode(props: FloorPlanNodeProps) {
  const { id, name, state, waiterName, shape, posX, posY, width, height, onOpen, onActions } = props;
  const t = useTranslator();
  const { ampel, seats, duration, amount } = tileTexts(t, props.seats, state);
  // Compared with null because 0 minutes is a valid time for guests who have just sat down.
  const since = state.seatedMinutes !== null && t('suite.tische.durationLabel', { min: state.seatedMinutes });

  // The two buttons are siblings because HTML allows no button inside another. The stylesheet
  // receives posY as --room-above, the space between the tile and the top of the plan.
  return (
    <div
      className={name.length > SHORT_NAME_LENGTH ? 'plan-node long-name' : 'plan-node'}
      style={{ insetInlineStart: posX, top: posY, width, height, '--room-above': `${posY}px` } as CSSProperties}
      data-testid={`plan-node-${id}`}
    >
      <button
        type="button"
        className={`table-tile ${lookOf(state)}${shape === 'round' ? ' round' : ''}`}
        disabled={state.inactive}
        onClick={() => onOpen(id)}
      >
        <Face label={joined(name, ampel, seats, waiterName, since, amount)}>
          <FaceTitle glyph={TABLE_STATE_GLYPHS[state.ampel]} title={name} />
          <bdi className="table-meta">{joined(seats, duration)}</bdi> {amount && <Money amount={state.openAmount} />}{' '}
          {waiterName && height >= STAFF_NAME_MIN_HEIGHT && <bdi className="table-meta table-waiter">{waiterName}</bdi>}
        </Face>
      </button>
      <MoreButton name={name} onClick={() => onActions(id)} />
    </div>
  );
}, sameTile);
