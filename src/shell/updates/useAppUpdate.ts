/*
 * Holds the state of the update card and the actions that move it on. A check goes to the desktop
 * updater if the bridge has one, else to the version manifest. On the desktop path the state has
 * two sources: the answers to the calls made here and the events of the updater, which
 * `afterUpdaterEvent` filters by phase.
 */
import { useEffect, useState } from 'react';
import type { DesktopUpdater } from '../../core/host/bridge';
import { getBridge } from '../../core/host/host';
import { useTranslator } from '../../core/i18n/translator';
import { ownMessageOf } from '../../core/values';
import { openApkInstall } from './apkInstall';
import { tryUpdateCheck } from './checkForUpdate';
import { afterUpdaterEvent, type UpdateState } from './updateState';

/** Walks an update: through the desktop shell's updater where there is one, else by the version manifest. */
export function useAppUpdate() {
  const t = useTranslator();
  const [state, setState] = useState<UpdateState>({ phase: 'idle' });

  useEffect(() => {
    // The subscription is made once, so the handler must take the current state from `setState`;
    // the `state` of its closure would stay the first one.
    const unsubscribe = getBridge()?.updater?.onEvent?.((event) => {
      setState((current) => afterUpdaterEvent(current, event));
    });
    return typeof unsubscribe === 'function' ? unsubscribe : undefined;
  }, []);

  const showError = (message?: string) => setState({ phase: 'error', message });
  const showRefusal = (message?: string) => showError(message || t('appUpdate.installError', { message: '—' }));

  async function checkWithUpdater(updater: DesktopUpdater) {
    const { status, version = '', message } = await updater.check();
    if (status === 'up-to-date') return setState({ phase: 'upToDate' });
    if (status !== 'available') return showError(message);
    // Must come before `download()`, since progress events are ignored until the phase is
    // `downloading`.
    setState({ phase: 'downloading', version, percent: 0 });
    const answer = await updater.download();
    // Success sets no state: the updater's `downloaded` event does that. A missing answer counts
    // as a refusal.
    if (answer?.ok !== true) showRefusal(answer?.message);
  }

  async function checkManifest() {
    const result = await tryUpdateCheck();
    if (!result) return showError(t('errors.ConnectException'));
    setState(result.updateAvailable ? { phase: 'available', result } : { phase: 'upToDate' });
  }

  async function check() {
    setState({ phase: 'checking' });
    const updater = getBridge()?.updater;
    try {
      await (updater ? checkWithUpdater(updater) : checkManifest());
    } catch (failure) {
      showError(ownMessageOf(failure));
    }
  }

  async function restartAndInstall() {
    try {
      const answer = await getBridge()?.updater?.install();
      // Unlike after a download, a missing answer is no refusal here.
      if (answer?.ok === false) showRefusal(answer.message);
    } catch (failure) {
      showError(ownMessageOf(failure));
    }
  }

  async function installApk(apkUrl: string | undefined) {
    // Without an address the card stays in `available`.
    if (!apkUrl) return;
    setState({ phase: 'installing' });
    const answer = await openApkInstall(apkUrl);
    if (answer.status === 'error') showError(answer.message);
    if (answer.status === 'not-android') showError(t('appUpdate.notAndroid'));
  }

  return { state, check, restartAndInstall, installApk, dismiss: () => setState({ phase: 'idle' }) };
}
