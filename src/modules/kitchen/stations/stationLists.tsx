/*
 * Renders the two lists of the stations dialog: the stations themselves, and the categories with
 * the station each is routed to. Both read from the shared `admin` object and call its methods
 * directly, except for editing, which is passed up through `onEdit`. Neither keeps state, so what
 * they show changes when `admin` has new lists.
 */
import type { KdsStation } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { DialogSection } from '../dialogParts';
import { StationLabel, stationTitleOf } from './StationLabel';
import type { StationAdmin } from './useStationAdmin';

interface ListProps {
  admin: StationAdmin;
  /**
   * False hides the station buttons, but leaves the routing selects visible and disabled, so that
   * the routing can still be read.
   */
  isEditable: boolean;
}

/**
 * Used for stations and categories alike, as both have `isActive`.
 */
const rowClassOf = ({ isActive }: { isActive: boolean }) => (isActive ? 'station-row' : 'station-row inactive');

/**
 * Inactive stations stay in the list, because the button that activates them again is here. That
 * button sends `isActive` alone, so the name and colour are left out of the change. The technical
 * name stands beside the title even where the two are the same.
 */
export function StationList({ admin, isEditable, onEdit }: ListProps & { onEdit: (station: KdsStation) => void }) {
  const t = useTranslator();
  return (
    <DialogSection heading={t('kitchen.stationsListTitle')}>
      {admin.stations.length === 0 && <p className="hint">{t('kitchen.stationsEmpty')}</p>}
      <ul>
        {admin.stations.map((station) => (
          <li key={station.id} className={rowClassOf(station)}>
            <p>
              <StationLabel station={station} /> <bdi className="hint station-name">{station.name}</bdi>{' '}
              <span className="hint">{t(station.isActive ? 'kitchen.stationActive' : 'kitchen.stationInactive')}</span>
            </p>
            {isEditable && (
              <div className="station-buttons">
                <button type="button" className="btn" disabled={admin.busy} onClick={() => onEdit(station)}>
                  {t('kitchen.stationEdit')}
                </button>
                <button
                  type="button"
                  className={station.isActive ? 'btn btn-danger' : 'btn'}
                  disabled={admin.busy}
                  onClick={() => admin.update(station, { isActive: !station.isActive })}
                >
                  {t(station.isActive ? 'kitchen.stationDeactivate' : 'kitchen.stationActivate')}
                </button>
              </div>
            )}
          </li>
        ))}
      </ul>
    </DialogSection>
  );
}

/**
 * A select cannot hold null, so the empty string stands for no station: null becomes '' for
 * display, and '' becomes null again for `admin.route`. The select shows the stored routing, not
 * the choice just made, until the lists have been read again. The hint with `printStation` appears
 * only for a category without a `stationId`.
 */
export function RoutingList({ admin, isEditable }: ListProps) {
  const t = useTranslator();
  // Only active stations can be chosen as a target.
  const activeStations = admin.stations.filter(({ isActive }) => isActive);
  return (
    <DialogSection heading={t('kitchen.routingTitle')} hint={t('kitchen.routingHint')}>
      {admin.categories.length === 0 && <p className="hint">{t('kitchen.routingEmpty')}</p>}
      <ul>
        {admin.categories.map((category) => (
          <li key={category.id} className={rowClassOf(category)}>
            <p>
              <bdi>{category.name}</bdi>{' '}
              {!category.stationId && category.printStation && (
                <span className="hint">{t('kitchen.routingLegacy', { station: category.printStation })}</span>
              )}
            </p>
            <select
              className="input"
              aria-label={t('kitchen.routingSelect', { category: category.name })}
              value={category.stationId ?? ''}
              disabled={!isEditable || admin.busy}
              onChange={(event) => admin.route(category, event.target.value || null)}
            >
              <option value="">{t('kitchen.routingNoStation')}</option>
              {activeStations.map((station) => (
                <option key={station.id} value={station.id}>
                  {stationTitleOf(station)}
                </option>
              ))}
            </select>
          </li>
        ))}
      </ul>
    </DialogSection>
  );
}
