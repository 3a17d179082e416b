/*
 * Offers an optional station colour as a switch with a colour picker beneath it. The parent holds
 * the draft and gets a whole new one with each change.
 */
import { useTranslator } from '../../../core/i18n/translator';
import { CheckRow } from '../dialogParts';

const DEFAULT_STATION_COLOR = '#71717a';

/** The colour is remembered while the switch is off. */
interface ColorDraft {
  isOn: boolean;
  color: string;
}

/**
 * Null and an empty string both start switched off, with the default grey ready for the picker. A
 * draft with `isOn` false still has a colour, so whoever saves must look at `isOn` first.
 */
export const colorDraftOf = (color: string | null): ColorDraft => ({
  isOn: Boolean(color),
  color: color || DEFAULT_STATION_COLOR,
});

export function ColorChoice({ draft, onChange }: { draft: ColorDraft; onChange: (draft: ColorDraft) => void }) {
  const t = useTranslator();
  return (
    <div className="station-color">
      <CheckRow
        label={t('kitchen.stationColor')}
        checked={draft.isOn}
        onChange={(isOn) => onChange({ ...draft, isOn })}
      />
      {draft.isOn && (
        <input
          type="color"
          className="input"
          aria-label={t('kitchen.stationColor')}
          value={draft.color}
          onChange={(event) => onChange({ ...draft, color: event.target.value })}
        />
      )}
    </div>
  );
}
