/*
 * The dialog for setting up this kitchen screen: layout, age limits, alarms and automatic bumping.
 * It keeps no draft of its own: controls read the settings store and call its actions, and the
 * store's answer comes back through a redraw. The number fields hand over their value only on
 * commit, and the legend is drawn from the stored limits, so it shows what was really accepted.
 */
import './KitchenDisplaySettingsModal.css';
import { useTranslator } from '../../../core/i18n/translator';
import { Segment } from '../../../ui/Segment';
import { AgeBadge } from '../card/AgeBadge';
import { CheckRow, DialogSection, SetupDialog } from '../dialogParts';
import { type AgeLevel, type KitchenThresholds, THRESHOLD_LEVELS } from '../tickets/age';
import { useKitchenDisplaySettings } from './displaySettings';
import { CommitNumberInput, ThresholdField } from './numberFields';
import { KITCHEN_DENSITIES, KITCHEN_VIEWS, MAX_AUTO_BUMP_MINUTES } from './storedSettings';

/** Every control takes effect at once. */
export function KitchenDisplaySettingsModal({ onClose }: { onClose: () => void }) {
  const t = useTranslator();
  // Subscribes to the whole store, which is what makes a corrected value appear. Changing one
  // threshold can move another: with 5, 10 and 15 stored, setting the first to 12 moves the second
  // to 13, and its field must follow. The two alarm toggles ignore the checked value they are
  // passed and flip the stored one, which the checkbox mirrors.
  const settings = useKitchenDisplaySettings();

  return (
    <SetupDialog title={t('kitchen.displayTitle')} onClose={onClose}>
      <div className="kds-side-by-side">
        <ChoiceSection
          heading={t('kitchen.viewHeading')}
          hint={t('kitchen.viewHint')}
          choices={KITCHEN_VIEWS}
          labelOf={(view) => t(`kitchen.view.${view}`)}
          chosen={settings.view}
          onChoose={settings.setView}
        />
        <ChoiceSection
          heading={t('kitchen.densityHeading')}
          hint={t('kitchen.densityHint')}
          choices={KITCHEN_DENSITIES}
          labelOf={(density) => t(`kitchen.density.${density}`)}
          chosen={settings.density}
          onChoose={settings.setDensity}
        />
      </div>
      <DialogSection heading={t('kitchen.thresholdsHeading')} hint={t('kitchen.thresholdsHint')}>
        <div className="kds-thresholds">
          {THRESHOLD_LEVELS.map((level) => (
            <ThresholdField
              key={level}
              label={t(`kitchen.age.${level}`)}
              value={settings.thresholds[level]}
              onCommit={(minutes) => settings.setThresholds({ [level]: minutes })}
            />
          ))}
        </div>
        <AgeLegend {...settings.thresholds} />
      </DialogSection>
      <DialogSection heading={t('kitchen.alarmsHeading')}>
        <div className="kds-side-by-side">
          <CheckRow
            label={t('kitchen.soundOnNew')}
            hint={t('kitchen.soundOnNewHint')}
            checked={settings.soundEnabled}
            onChange={settings.toggleSound}
          />
          <CheckRow
            label={t('kitchen.flashOnNew')}
            hint={t('kitchen.flashOnNewHint')}
            checked={settings.flashOnNew}
            onChange={settings.toggleFlashOnNew}
          />
        </div>
      </DialogSection>
      <DialogSection heading={t('kitchen.autoBumpHeading')} hint={t('kitchen.autoBumpHint')}>
        <CommitNumberInput
          ariaLabel={t('kitchen.autoBumpHeading')}
          value={settings.autoBumpMinutes}
          min={0}
          max={MAX_AUTO_BUMP_MINUTES}
          onCommit={settings.setAutoBumpMinutes}
        />
      </DialogSection>
    </SetupDialog>
  );
}

/**
 * One type parameter ties the choices, the chosen value and the callback together, so a view
 * cannot be passed to the setter for density.
 */
interface ChoiceSectionProps<Choice> {
  heading: string;
  hint: string;
  choices: readonly Choice[];
  labelOf: (choice: Choice) => string;
  chosen: Choice;
  onChoose: (choice: Choice) => void;
}

/**
 * Everything but the heading and hint goes on to Segment unchanged. The heading serves twice, as
 * visible title and as the control's label, and the hint is placed below the choices instead of in
 * the section's head.
 */
function ChoiceSection<Choice extends string>({ heading, hint, ...segment }: ChoiceSectionProps<Choice>) {
  return (
    <DialogSection heading={heading}>
      <Segment label={heading} {...segment} />
      <p className="hint">{hint}</p>
    </DialogSection>
  );
}

/**
 * Spells out the limits as ranges of whole minutes: 5, 10 and 15 read as until 5, 5 to 9, 10 to 14
 * and from 15.
 */
function AgeLegend({ watch, hurry, over }: KitchenThresholds) {
  const t = useTranslator();
  // Subtracting 1 relies on whole minutes in rising order. Limits of 12 and 13 still give a valid
  // range, 12 to 12.
  const ranges: [AgeLevel, string][] = [
    ['calm', t('kitchen.agingUntil', { to: watch })],
    ['watch', t('kitchen.agingRange', { from: watch, to: hurry - 1 })],
    ['hurry', t('kitchen.agingRange', { from: hurry, to: over - 1 })],
    ['over', t('kitchen.agingFrom', { from: over })],
  ];

  return (
    <ul className="kds-legend">
      {ranges.map(([level, range]) => (
        <li key={level}>
          <AgeBadge level={level} /> <span className="hint">{range}</span>
        </li>
      ))}
    </ul>
  );
}
