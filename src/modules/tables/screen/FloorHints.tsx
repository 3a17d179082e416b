/*
 * Shows the notices that go with the floor: cached data, a failed order action, a failed load, and
 * why no table is to be seen. The first two appear whether or not tables are shown, while the last
 * two need a bare floor.
 */
import { useTranslator } from '../../../core/i18n/translator';
import type { FloorState } from '../floor-data/floorState';

interface FloorHintsProps {
  floor: FloorState;
  /** No table is left after filter and search. */
  isBare: boolean;
  orderError: string | null;
}

export function FloorHints({ floor: { tables, loading, error, fromCache }, isBare, orderError }: FloorHintsProps) {
  const t = useTranslator();
  // Tells a floor without tables from one whose tables are all filtered out. While loading,
  // neither text is used, as the reason is not yet known.
  const whyBare = tables.length === 0 ? 'empty' : 'filteredEmpty';
  return (
    <div className="tables-hints">
      {fromCache && (
        <p className="alert alert-warning" role="status">
          {t('suite.tische.offlineHint')}
        </p>
      )}
      {orderError && (
        <p className="alert" role="alert">
          <bdi>{orderError}</bdi>
        </p>
      )}
      {isBare && error !== null && (
        <p className="alert" role="alert">
          {t('suite.tische.loadError', { error })}
        </p>
      )}
      {isBare && (
        <p className="tables-bare" role="status">
          {t(`suite.tische.${loading ? 'loading' : whyBare}`)}
        </p>
      )}
    </div>
  );
}
