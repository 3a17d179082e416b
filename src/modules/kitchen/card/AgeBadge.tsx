/*
 * Shows an age level as a glyph and a word, with the minutes between them if given; screen readers
 * skip the glyph.
 */
import './AgeBadge.css';
import { useTranslator } from '../../../core/i18n/translator';
import { AGE_GLYPHS, type AgeLevel } from '../tickets/age';

/** Without minutes it stands for the level as such. */
export function AgeBadge({ level, minutes }: { level: AgeLevel; minutes?: number }) {
  const t = useTranslator();
  // Not a test for truth: 0 minutes is an age too.
  const hasAge = minutes !== undefined;
  return (
    <span className={`age age-${level}`} title={hasAge ? t('kitchen.waitingSince', { min: minutes }) : undefined}>
      <span aria-hidden="true">{AGE_GLYPHS[level]}</span> {hasAge && <b>{t('kitchen.ageMin', { min: minutes })}</b>}{' '}
      <span>{t(`kitchen.age.${level}`)}</span>
    </span>
  );
}
