/*
 * Checks when a dialog closes and where the focus goes. The Escape tests open two dialogs and
 * count the `onClose` calls of each; the click tests tell the backdrop from the box inside it. The
 * focus test needs a real opener that mounts and unmounts the dialog.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { type ComponentProps, useState } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { Dialog } from './Dialog';

type Options = Partial<ComponentProps<typeof Dialog>>;

/** Opens one more dialog and answers its `onClose`. */
function open(label: string, options: Options = {}) {
  const onClose = vi.fn();
  render(
    <Dialog label={label} onClose={onClose} {...options}>
      <p>Text of {label}</p>
    </Dialog>,
  );
  return onClose;
}

/**
 * The key goes to the focused element, as it would in a browser, and bubbles up from there.
 */
const pressEscape = () => fireEvent.keyDown(document.activeElement ?? document.body, { key: 'Escape' });

/**
 * `detail: 1` marks a click made with a pointer. With 0 the dialog would not ask where the press
 * began, and a press that only ends beside it would close it.
 */
function click(pressed: Element, released = pressed) {
  fireEvent.pointerDown(pressed);
  fireEvent.click(released, { detail: 1 });
}

describe('Escape', () => {
  // `busy` outranks `onEscape`: in the last case neither dialog closes, although the key would
  // otherwise be passed down.
  it.each<[Options, number, number]>([
    // the upper dialog, how often it and the lower one close
    [{}, 1, 0],
    [{ onEscape: 'close-and-pass' }, 1, 1],
    [{ onEscape: 'ignore' }, 0, 0],
    [{ busy: true, onEscape: 'close-and-pass' }, 0, 0],
  ])('belongs to the dialog opened last: %j', (options, upperCloses, lowerCloses) => {
    const lower = open('Payment');
    const upper = open('Manager PIN', options);
    pressEscape();
    expect([upper.mock.calls.length, lower.mock.calls.length]).toEqual([upperCloses, lowerCloses]);
  });

  it('belongs to a dialog on a higher layer, however early it was opened', () => {
    const higher = open('Manager PIN');
    // The layer is set only after opening, so it has to be judged when the key is pressed.
    screen.getByRole('dialog', { name: 'Manager PIN' }).style.zIndex = '90';
    const later = open('Payment');
    pressEscape();
    expect([higher.mock.calls.length, later.mock.calls.length]).toEqual([1, 0]);
  });
});

describe('a click', () => {
  it.each<[Options, number]>([
    [{}, 1],
    [{ busy: true }, 0],
    [{ onClickBeside: 'ignore' }, 0],
  ])('beside the dialog: %j', (options, closes) => {
    const onClose = open('Note', options);
    // The role `dialog` sits on the backdrop, so this click lands beside the box.
    click(screen.getByRole('dialog'));
    expect(onClose).toHaveBeenCalledTimes(closes);
  });

  it('inside the dialog, or a press that only ends beside it, does not close it', () => {
    const onClose = open('Note');
    click(screen.getByText('Text of Note'));
    // Pressed on the text and released on the backdrop, as when a text selection ends outside.
    click(screen.getByText('Text of Note'), screen.getByRole('dialog'));
    expect(onClose).not.toHaveBeenCalled();
  });
});

it('takes the focus to its marked field and gives it back to the opener', async () => {
  function NoteButton() {
    const [isOpen, setIsOpen] = useState(false);
    return (
      <>
        <button type="button" onClick={() => setIsOpen(true)}>
          Add note
        </button>
        {isOpen && (
          <Dialog label="Note" onClose={() => setIsOpen(false)}>
            <textarea data-autofocus />
          </Dialog>
        )}
      </>
    );
  }
  render(<NoteButton />);
  const opener = screen.getByRole('button');
  // `fireEvent.click` does not move the focus, and the dialog remembers whichever element has it
  // on opening.
  opener.focus();
  fireEvent.click(opener);
  expect(document.activeElement).toBe(screen.getByRole('textbox'));

  pressEscape();
  // The focus returns in a microtask after the dialog is gone, hence the wait.
  await waitFor(() => expect(document.activeElement).toBe(opener));
});
