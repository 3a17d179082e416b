/*
 * Keeps the state of the correction dialog: `open` puts an entry into it, `submit` sends the patch
 * through `correct`, and the dialog then closes or shows the refusal. The refusal arrives through
 * the callback, while the awaited result tells only whether the entry was saved.
 */
import { useEffect, useRef, useState } from 'react';
import type { CorrectionPatch, TimeEntry } from '../../../core/api/timeclock';
import { useTranslator } from '../../../core/i18n/translator';
import type { TimeClockFailure } from '../session/timeClockErrors';
import { STAMP_OUTCOME_MS, type TimeClock } from '../session/useTimeClockSession';

interface OpenCorrection {
  entry: TimeEntry;
  showManagerPin: boolean;
  serverError?: string;
}

/** The entry under correction, and what the server has said to it. */
export function useCorrection(correct: TimeClock['correct']) {
  const t = useTranslator();
  const [dialog, setDialog] = useState<OpenCorrection>();
  // An object, not a bare text: a second save makes a new one with the same words, so the effect
  // runs again and the notice gets its full time.
  const [savedNotice, setSavedNotice] = useState<{ text: string }>();
  // A dialog can be closed while it saves: the answer is not meant for one opened since.
  const openings = useRef(0);

  useEffect(() => {
    if (!savedNotice) return;
    const timer = setTimeout(() => setSavedNotice(undefined), STAMP_OUTCOME_MS);
    return () => clearTimeout(timer);
  }, [savedNotice]);

  function open(entry: TimeEntry) {
    openings.current++;
    setDialog({ entry, showManagerPin: false });
  }

  const close = () => setDialog(undefined);

  const refusalOf = ({ kind, message }: TimeClockFailure) =>
    kind === 'forbidden'
      ? { showManagerPin: true, serverError: t('timeclock.correctForbidden') }
      : { serverError: message ?? t('timeclock.loadError') };

  async function submit(patch: CorrectionPatch, managerPin?: string) {
    if (!dialog) return;
    const opening = openings.current;
    setDialog({ ...dialog, serverError: undefined });
    const isSaved = await correct(dialog.entry.id, patch, managerPin, (failure) => {
      // Closing does not raise `openings`, so the count alone would let a late refusal through;
      // the check of `shown` keeps a closed dialog closed.
      if (opening === openings.current) setDialog((shown) => shown && { ...shown, ...refusalOf(failure) });
    });
    if (!isSaved) return;
    if (opening === openings.current) close();
    // Told even if the dialog was closed meanwhile, since the entry has been saved all the same.
    setSavedNotice({ text: t('timeclock.correctSaved') });
  }

  return { dialog, savedNotice: savedNotice?.text, open, close, submit };
}
