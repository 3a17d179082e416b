/*
 * Draws a row of toggle buttons, the counter first and then the given tables in their given order.
 * It keeps no selection of its own: activeTableId decides which button is pressed, and a tap only
 * reports an id to onPick, with null for the counter. The active button has reveal as its ref, so
 * React calls reveal with that button when it becomes the active one.
 */
import { memo } from 'react';
import type { OrderDerivedStatus } from '../../../../core/api/tables';
import { type MessageKey, useTranslator } from '../../../../core/i18n/translator';
import { Money } from '../../../../ui/Money';
import { reveal } from '../../../../ui/reveal';
import type { TableTab } from './openTables';
import './OpenTableTabs.css';

/**
 * A status without an entry here gets no label, and the tab then shows at most the staff name.
 */
const STATUS_LABELS = new Map<OrderDerivedStatus, MessageKey>([
  ['NEW', 'suite.kasse.tableStatus.toKitchen'],
  ['IN_KITCHEN', 'suite.kasse.tableStatus.inProgress'],
  ['PARTIALLY_READY', 'suite.kasse.tableStatus.partiallyReady'],
  ['READY', 'suite.kasse.tableStatus.ready'],
  ['SERVED', 'suite.kasse.tableStatus.served'],
]);

interface OpenTableTabsProps {
  tables: readonly TableTab[];
  /** None at the counter. */
  activeTableId?: string | null;
  onPick: (tableId: string | null) => void;
}

export const OpenTableTabs = memo(function OpenTableTabs({ tables, activeTableId, onPick }: OpenTableTabsProps) {
  const t = useTranslator();
  return (
    <div className="table-tabs" role="group" aria-label={t('suite.kasse.openTables')}>
      <button
        ref={activeTableId ? undefined : reveal}
        type="button"
        data-testid="kasse-tab-counter"
        aria-pressed={!activeTableId}
        onClick={() => onPick(null)}
      >
        <b>{t('suite.kasse.counter')}</b> <small>{t('suite.kasse.counterHint')}</small>
      </button>
      {tables.map(({ id, name, staffName, derivedStatus, totalGross }) => {
        // Undefined for tabs without a derived status, such as orders opened at the counter. The
        // dot below needs both a staff name and a label, so neither stands beside a stray
        // separator.
        const status = derivedStatus && STATUS_LABELS.get(derivedStatus);
        return (
          <button
            key={id}
            ref={id === activeTableId ? reveal : undefined}
            type="button"
            data-testid={`kasse-tab-${id}`}
            title={name}
            aria-pressed={id === activeTableId}
            onClick={() => onPick(id)}
          >
            <b>
              <bdi>{name}</bdi>
            </b>{' '}
            <small>
              {staffName && <bdi>{staffName}</bdi>}
              {staffName && status && ' · '}
              {status && t(status)}
            </small>{' '}
            <Money amount={totalGross} />
          </button>
        );
      })}
    </div>
  );
});
