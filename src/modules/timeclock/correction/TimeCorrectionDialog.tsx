/*
 * Lets somebody correct the times, break and reason of one time entry. Input is kept as text in a
 * form, checked on saving, and handed to `onSubmit` as a patch built against the entry. The dialog
 * neither sends nor closes itself: the parent does both, and passes `busy` and `serverError` back
 * in.
 */
import './TimeCorrectionDialog.css';
import { type ChangeEvent, type ComponentProps, useId, useRef, useState } from 'react';
import type { CorrectionPatch, TimeEntry } from '../../../core/api/timeclock';
import { useTranslator } from '../../../core/i18n/translator';
import { Dialog, DialogFoot, DialogHead } from '../../../ui/Dialog';
import { reveal } from '../../../ui/reveal';
import {
  buildCorrectionPatch,
  CORRECTION_REASON_MAX,
  type CorrectionForm,
  type CorrectionProblem,
  correctionFormOf,
  hasCorrectionChanges,
  validateTimeCorrection,
} from './correctionForm';

const MANAGER_PIN_MAX_DIGITS = 6;

interface TimeCorrectionDialogProps {
  entry: TimeEntry;
  busy: boolean;
  showManagerPin: boolean;
  serverError?: string;
  onCancel: () => void;
  onSubmit: (patch: CorrectionPatch, managerPin?: string) => void;
}

export function TimeCorrectionDialog({
  entry,
  busy,
  showManagerPin,
  serverError,
  onCancel,
  onSubmit,
}: TimeCorrectionDialogProps) {
  const t = useTranslator();
  // Filled from the entry once, when the dialog mounts. An entry reloaded underneath leaves typed
  // values alone, but validation and patch then compare with the new entry.
  const [form, setForm] = useState(() => correctionFormOf(entry));
  const [managerPin, setManagerPin] = useState('');
  const [problem, setProblem] = useState<CorrectionProblem>();
  const timesRef = useRef<HTMLDivElement>(null);

  // Ties an input to one form field. Any edit also clears the last problem, which may no longer
  // apply.
  const bind = (name: keyof CorrectionForm) => ({
    value: form[name],
    onChange({ target }: ChangeEvent<HTMLInputElement>) {
      setForm({ ...form, [name]: target.value });
      setProblem(undefined);
    },
  });

  function editManagerPin({ target }: ChangeEvent<HTMLInputElement>) {
    // Drops whatever is not a digit and cuts after the sixth, also in pasted text: "12a3" becomes
    // "123".
    setManagerPin(target.value.replace(/\D/g, '').slice(0, MANAGER_PIN_MAX_DIGITS));
    setProblem(undefined);
  }

  function save() {
    // Stops a second submit while the first is still under way, whatever triggers it.
    if (busy) return;
    // A half-typed time reads as an empty one, and an empty clock-out would let the entry run on.
    const isHalfTyped = [...(timesRef.current?.querySelectorAll('input') ?? [])].some(
      ({ validity }) => validity.badInput,
    );
    // The form's own check comes first, so a short reason is named as such. Only if it finds
    // nothing do a half-typed input or an unchanged form count, and both are reported as
    // `invalidRange`.
    const found =
      validateTimeCorrection(form, entry, Date.now()) ??
      (isHalfTyped || !hasCorrectionChanges(form, entry) ? 'invalidRange' : undefined);
    setProblem(found);
    // An empty manager PIN is passed as `undefined`, so the parent can tell that none was given.
    if (!found) onSubmit(buildCorrectionPatch(form, entry), managerPin || undefined);
  }

  return (
    <Dialog label={t('timeclock.correctTitle')} backdropClassName="clock-modal-backdrop" onClose={onCancel}>
      <DialogHead title={t('timeclock.correctTitle')} />
      <div className="dialog-body">
        <div ref={timesRef} className="clock-correction-times">
          <Field label={t('timeclock.correctClockIn')} type="time" data-autofocus {...bind('clockIn')} />
          <Field label={t('timeclock.correctClockOut')} type="time" {...bind('clockOut')} />
          <Field
            label={t('timeclock.correctBreak')}
            type="number"
            inputMode="numeric"
            min={0}
            {...bind('breakMinutes')}
          />
        </div>
        <Field
          label={t('timeclock.correctReason')}
          hint={t('timeclock.correctReasonHint')}
          type="text"
          maxLength={CORRECTION_REASON_MAX}
          autoComplete="off"
          {...bind('reason')}
        />
        {showManagerPin && (
          <Field
            label={t('timeclock.correctManagerPin')}
            hint={t('timeclock.correctManagerPinHint')}
            type="password"
            inputMode="numeric"
            autoComplete="off"
            autoFocus
            value={managerPin}
            onChange={editManagerPin}
          />
        )}
        {problem && (
          <p ref={reveal} className="alert" role="alert">
            {t(problem === 'reasonTooShort' ? 'timeclock.correctReasonTooShort' : 'timeclock.correctInvalidRange')}
          </p>
        )}
        {serverError && (
          <p ref={reveal} className="alert" role="alert">
            {serverError}
          </p>
        )}
      </div>
      <DialogFoot cancel={{ label: t('timeclock.correctCancel'), onClick: onCancel, disabled: busy }}>
        <button type="button" className="btn btn-primary" disabled={busy} onClick={save}>
          {t('timeclock.correctSubmit')}
        </button>
      </DialogFoot>
    </Dialog>
  );
}

/**
 * The hint stands outside the label, so it describes the input without becoming part of its name.
 * Without a hint, `aria-describedby` is left out and points at no missing element.
 */
function Field({ label, hint, ...input }: { label: string; hint?: string } & ComponentProps<'input'>) {
  const hintId = useId();

  return (
    <div className="field">
      <label className="field">
        <span>{label}</span>
        <input aria-describedby={hint && hintId} {...input} />
      </label>
      {hint && <span id={hintId}>{hint}</span>}
    </div>
  );
}
