/*
 * Shows the stations of a venue, a form for new ones and the routing of categories, with the
 * editor as a second dialog on top. `useStationAdmin` holds the lists, the busy state and the
 * error, and its result goes to each part, so they share one state. The role decides which
 * controls appear.
 */
import './KitchenStationsModal.css';
import { useState } from 'react';
import type { KdsStation } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { SetupDialog } from '../dialogParts';
import { KitchenStationEditModal } from './KitchenStationEditModal';
import { NewStationForm } from './NewStationForm';
import { RoutingList, StationList } from './stationLists';
import { isStationAdministrator } from './stationRights';
import { useStationAdmin } from './useStationAdmin';

interface KitchenStationsModalProps {
  token: string;
  venueId: string;
  /** What the token claims: it decides. */
  role: string;
  /** The role of the PIN sign-in: it only chooses the words of a refusal. */
  jobRole?: string;
  onClose: () => void;
  onChanged: () => void;
}

export function KitchenStationsModal({ token, venueId, role, jobRole, onClose, onChanged }: KitchenStationsModalProps) {
  const t = useTranslator();
  const admin = useStationAdmin(token, venueId, onChanged);
  // The station as it was when its edit button was pressed; undefined means that no editor is
  // open.
  const [editedStation, setEditedStation] = useState<KdsStation>();
  const isEditable = isStationAdministrator(role);

  // The two notices are independent: a reader without rights can also see a loading error.
  const notices = (
    <>
      {!isEditable && (
        <p className="alert alert-warning">
          {t(isStationAdministrator(jobRole) ? 'kitchen.stationsPinLocked' : 'kitchen.stationsReadOnly')}
        </p>
      )}
      {admin.errorText && (
        <p className="alert" role="alert">
          {admin.errorText}
        </p>
      )}
    </>
  );

  return (
    <>
      <SetupDialog
        title={t('kitchen.stationsTitle')}
        subtitle={t('kitchen.stationsSubtitle')}
        notices={notices}
        onClose={onClose}
      >
        {admin.isLoading ? (
          <p className="hint">{t('kitchen.loading')}</p>
        ) : (
          <>
            <StationList admin={admin} isEditable={isEditable} onEdit={setEditedStation} />
            {isEditable && <NewStationForm admin={admin} />}
            <RoutingList admin={admin} isEditable={isEditable} />
          </>
        )}
      </SetupDialog>
      {editedStation && (
        <KitchenStationEditModal
          station={editedStation}
          busy={admin.busy}
          onClose={() => setEditedStation(undefined)}
          onSave={(changes) => {
            // The editor closes before the answer arrives. A failure therefore appears among the
            // notices of the dialog below, and the edited values are gone. `editedStation` in the
            // next line is still the station of this render.
            setEditedStation(undefined);
            void admin.update(editedStation, changes);
          }}
        />
      )}
    </>
  );
}
