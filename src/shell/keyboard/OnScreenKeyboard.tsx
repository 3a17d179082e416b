import { type ComponentProps, useState } from 'react';
import { createPortal } from 'react-dom';
import { isMobileShell } from '../../core/host/host';
import { useTranslator } from '../../core/i18n/translator';
import { useOskPref } from '../../core/preferences/switches';
import { isSecondPress } from '../../ui/secondTaps';
import { applyOskEdit, deleteBackwards, insertText } from './fieldEditing';
import { OSK_LETTER_ROWS, OSK_SYMBOL_ROWS } from './layouts';
import { swallowClickOfThisPress } from './swallowClick';
import { useKeyboardRoom } from './useKeyboardRoom';
import { useOskTarget } from './useOskTarget';
import './OnScreenKeyboard.css';

/** Opens by itself for any text field that gets the focus. Phones have a keyboard of their own. */
export function OnScreenKeyboard() {
  const t = useTranslator();
  const isEnabled = useOskPref() && !isMobileShell();
  const [isShifted, setIsShifted] = useState(false);
  const [showsSymbols, setShowsSymbols] = useState(false);
  const { target, release } = useOskTarget(isEnabled, () => setShowsSymbols(false));
  const panelRef = useKeyboardRoom(target);
  if (!isEnabled || !target) return null;

  const type = (text: string) => {
    applyOskEdit(target, insertText(text));
    setIsShifted(false);
  };

  const close = () => {
    swallowClickOfThisPress();
    release();
  };

  const characterKey = (character: string) => {
    const face = isShifted && !showsSymbols ? character.toUpperCase() : character;
    return (
      <Key key={character} onPress={() => type(face)}>
        {face}
      </Key>
    );
  };

  const rows = showsSymbols ? OSK_SYMBOL_ROWS : OSK_LETTER_ROWS;

  return createPortal(
    <div
      ref={panelRef}
      className="osk"
      data-osk-root=""
      data-rapid-taps
      role="group"
      aria-label={t('osk.label')}
      // Neither a key nor the gap beside it may take focus, caret and selection from the field.
      onPointerDown={(event) => event.preventDefault()}
    >
      <div className="osk-bar">
        <span>{t('osk.hint')}</span>
        <Key className="btn btn-quiet" aria-label={t('osk.close')} onPress={close}>
          {t('osk.close')} ▾
        </Key>
      </div>
      {rows.slice(0, -1).map((row) => (
        <div key={row[0]} className="osk-row" dir="ltr">
          {row.map(characterKey)}
        </div>
      ))}
      <div className="osk-row" dir="ltr">
        {!showsSymbols && (
          <Key
            className={isShifted ? 'osk-wide osk-key-on' : 'osk-wide'}
            aria-label={t('osk.shift')}
            aria-pressed={isShifted}
            onPress={() => setIsShifted(!isShifted)}
          >
            ⇧
          </Key>
        )}
        {rows.at(-1)?.map(characterKey)}
        <Key className="osk-wide" aria-label={t('osk.backspace')} onPress={() => applyOskEdit(target, deleteBackwards)}>
          ⌫
        </Key>
      </div>
      <div className="osk-row" dir="ltr">
        <Key className="osk-wide" aria-label={t('osk.symbols')} onPress={() => setShowsSymbols(!showsSymbols)}>
          <span className="osk-sign" data-sign={showsSymbols ? 'ABC' : '?123'} />
        </Key>
        {characterKey(',')}
        <Key className="osk-space" aria-label={t('osk.space')} onPress={() => type(' ')} />
        {characterKey('.')}
        <Key className="osk-wide" aria-label={t('osk.enter')} onPress={close}>
          ⏎
        </Key>
      </div>
    </div>,
    document.body,
  );
}

/** Acts as the finger lands, which keeps up with fast typing. */
function Key({ onPress, ...button }: ComponentProps<'button'> & { onPress: () => void }) {
  // A double tap on a field brings up the keyboard under the finger.
  return (
    <button type="button" onPointerDown={({ nativeEvent }) => isSecondPress(nativeEvent) || onPress()} {...button} />
  );
}
