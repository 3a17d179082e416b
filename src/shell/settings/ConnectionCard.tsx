/*
 * Lists facts about the terminal, none of which can be edited here. Those from the session are
 * selected one by one and follow the store; the venue id and the server address are read at each
 * render. The version starts as what the host reports and is replaced once the app version is
 * known.
 */
import './ConnectionCard.css';
import { type ReactNode, useEffect, useState } from 'react';
import { getOrgName, getVenueId } from '../../core/device/device';
import { resolveApiUrl, withoutScheme } from '../../core/device/endpoints';
import { useTranslator } from '../../core/i18n/translator';
import { useSessionStore } from '../../core/session/sessionStore';
import { getAppVersion, getHostVersion } from '../updates/appVersion';
import { SettingsCard } from './SettingsCard';

export function ConnectionCard() {
  const t = useTranslator();
  const organizationName = useSessionStore((session) => session.organization?.name);
  const userName = useSessionStore((session) => session.user?.name);
  const role = useSessionStore((session) => session.role);
  const syncStatus = useSessionStore((session) => session.syncStatus);
  const venueId = getVenueId();

  const [version, setVersion] = useState(getHostVersion);
  // `void` keeps the promise from being returned, which React would take for a cleanup function.
  // If the lookup fails, the host version stays.
  useEffect(() => void getAppVersion().then(setVersion, () => {}), []);

  // A missing organization name falls back to the one kept on the device, then to a dash; the user
  // and venue lines disappear instead.
  return (
    <SettingsCard title={t('settings.connection')}>
      <dl className="settings-info">
        <Fact term={t('settings.info.restaurant')}>{organizationName || getOrgName() || '—'}</Fact>
        {userName && <Fact term={t('settings.info.signedIn')}>{role ? `${userName} · ${role}` : userName}</Fact>}
        <Fact term={t('settings.info.server')}>{withoutScheme(resolveApiUrl())}</Fact>
        <Fact term={t('settings.info.sync')} className={`pos-settings-sync ${syncStatus}`}>
          ● {syncStatus}
        </Fact>
        {venueId && (
          <Fact term={t('settings.info.venue')} className="settings-venue-id">
            {venueId}
          </Fact>
        )}
        <Fact term={t('settings.info.version')}>{version}</Fact>
      </dl>
    </SettingsCard>
  );
}

/**
 * The fragment leaves `dt` and `dd` directly inside the list. `bdi` keeps addresses and ids in
 * their own reading order within right-to-left text.
 */
function Fact({ term, className, children }: { term: string; className?: string; children: ReactNode }) {
  return (
    <>
      <dt>{term}</dt>
      <dd className={className}>
        <bdi>{children}</bdi>
      </dd>
    </>
  );
}
