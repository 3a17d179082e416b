/*
 * Draws one modifier group: a heading with its limits and a grid of option buttons. It keeps no
 * state. What is chosen comes from the selection handed in, and a press goes back through onToggle
 * with the group and the option id, so replacing or removing a choice is left to the owner of the
 * selection.
 */
import type { ModifierGroup } from '../../../../core/api/menu';
import { useTranslator } from '../../../../core/i18n/translator';
import { formatSignedMoney } from '../../../../core/money/cents';
import { chosenIn, isGroupFull, isSingleChoice, leastToChoose, type ModifierSelection } from './modifierSelection';

interface ModifierGroupSectionProps {
  group: ModifierGroup;
  selection: ModifierSelection;
  onToggle(group: ModifierGroup, optionId: string): void;
}

export function ModifierGroupSection({ group, selection, onToggle }: ModifierGroupSectionProps) {
  const t = useTranslator();
  const { name, minSelect, maxSelect, isRequired, options } = group;
  const chosen = chosenIn(selection, group);
  // A required group with minSelect 0 still needs 1, so the hint about missing options depends on
  // this value and not on minSelect alone.
  const least = leastToChoose(group);
  // With maxSelect 1 the buttons are announced as radios in a radiogroup, otherwise as checkboxes
  // in a group. The click handler is the same for both.
  const [groupRole, optionRole] = isSingleChoice(group) ? ['radiogroup', 'radio'] : ['group', 'checkbox'];

  return (
    <section className="modifier-group">
      <header>
        <h2>
          <bdi>{name}</bdi>
        </h2>
        <small className="hint">
          {isRequired && <span className="modifier-required">{t('termModifier.requiredPrefix')}</span>}
          {minSelect === maxSelect
            ? t('termModifier.exactCount', { count: maxSelect })
            : t('termModifier.rangeCount', { min: minSelect, max: maxSelect })}
        </small>
        {chosen.length < least && (
          <p className="alert modifier-missing">{t('termModifier.selectAtLeast', { count: least })}</p>
        )}
      </header>
      <div className="option-grid" {...{ role: groupRole, 'aria-label': name }}>
        {options.map((option) => {
          // A chosen option stays enabled in a full group, or nothing could be taken back: with 3
          // of 3 chosen, only the other options are disabled.
          const isChosen = chosen.includes(option.id);
          return (
            <button
              key={option.id}
              type="button"
              {...{ role: optionRole, 'aria-checked': isChosen }}
              disabled={!isChosen && isGroupFull(selection, group)}
              onClick={() => onToggle(group, option.id)}
            >
              {isChosen && <span aria-hidden="true">✓</span>}
              <bdi>{option.name}</bdi>{' '}
              {option.price !== 0 && (
                <span className="option-price">
                  <bdi className="money">{formatSignedMoney(option.price)}</bdi>
                </span>
              )}
            </button>
          );
        })}
      </div>
    </section>
  );
}
