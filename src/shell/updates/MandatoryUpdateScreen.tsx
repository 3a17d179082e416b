/*
 * Shows a blocking alert dialog for the result of an update check, naming the running version and
 * the latest one. In the Android shell, and with a package address at hand, it offers a button
 * that passes the address to `openApkInstall`; otherwise it prints an address to download from.
 * The screen takes no callback, so nothing in it can dismiss it.
 */
import { useId, useState } from 'react';
import { useTranslator } from '../../core/i18n/translator';
import { SignInEmoji, SignInError } from '../sign-in/SignInPage';
import { IS_ANDROID_SHELL, openApkInstall } from './apkInstall';
import { getHostVersion } from './appVersion';
import type { UpdateCheckResult } from './versions';
import './MandatoryUpdateScreen.css';

/** Nothing leads away from here but a start with a version that is new enough. */
export function MandatoryUpdateScreen({ result }: { result: UpdateCheckResult }) {
  const t = useTranslator();
  const titleId = useId();
  const { latest, apkUrl, downloadUrl } = result;

  return (
    <div className="pos-login" role="alertdialog" aria-modal="true" aria-labelledby={titleId}>
      <div className="pos-login-form mandatory-update">
        <SignInEmoji>⛔</SignInEmoji>
        <h1 id={titleId}>{t('appUpdate.mandatoryTitle')}</h1>
        <p>{t('appUpdate.mandatoryBody', { current: getHostVersion(), latest })}</p>
        {IS_ANDROID_SHELL && apkUrl ? (
          <InstallButton apkUrl={apkUrl} />
        ) : (
          <p className="mandatory-update-hint">
            {t('appUpdate.mandatoryDownloadHint', { url: downloadUrl ?? apkUrl ?? '' })}
          </p>
        )}
      </div>
    </div>
  );
}

function InstallButton({ apkUrl }: { apkUrl: string }) {
  const t = useTranslator();
  const [isOpening, setIsOpening] = useState(false);
  const [error, setError] = useState<string>();

  // Clears the last error first, so that a second try does not show it while it runs.
  // `openApkInstall` reports failures as a status, so the button is enabled again after either
  // outcome and the download can be started once more.
  async function install() {
    setError(undefined);
    setIsOpening(true);
    const answer = await openApkInstall(apkUrl);
    setIsOpening(false);
    if (answer.status === 'error') setError(t('appUpdate.installError', { message: answer.message }));
    if (answer.status === 'not-android') setError(t('appUpdate.notAndroid'));
  }

  return (
    <>
      <button type="button" className="btn btn-primary" disabled={isOpening} onClick={install}>
        {t(isOpening ? 'appUpdate.installing' : 'appUpdate.installButton')}
      </button>
      <SignInError text={error} />
    </>
  );
}
