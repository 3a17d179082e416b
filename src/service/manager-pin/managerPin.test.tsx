/*
 * Tests asking for a manager PIN in two parts. The first group renders a small screen around the
 * hook and checks when a refused call opens the pad, how often it is repeated and how each waiting
 * request ends. The second group renders the pad alone and checks editing, locking and recovery
 * after a failure. Texts are looked up in German, as the screen shows them.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { StrictMode } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { ApiError } from '../../core/api/errors';
import { renderScreen } from '../../testing/renderScreen';
import { ManagerPinPad } from './ManagerPinPad';
import { type ManagerPinGate, useManagerPinGate } from './useManagerPinGate';

const refusal = (status: number) => new ApiError('HTTP_ERROR', `Status ${status}`, status);
/**
 * The keys are fired without a pause in between, so a pad that read its digits from rendered state
 * would lose some.
 */
const press = (...keys: string[]) =>
  act(async () => {
    for (const key of keys) fireEvent.keyDown(document.body, { key });
  });
const tap = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const display = () => screen.getByLabelText('PIN-Eingabe').textContent;

describe('the gate', () => {
  function openScreen() {
    // Collects the result of each render, so that a test can compare the functions of the first
    // renders with those of the last.
    const gates: ManagerPinGate[] = [];
    function Screen() {
      const gate = useManagerPinGate();
      gates.push(gate);
      return gate.element;
    }
    // In development StrictMode runs an effect, its cleanup and the effect again. A hook that did
    // not reset its closed flag on the second run would end each request without showing a pad.
    const { unmount } = renderScreen(
      <StrictMode>
        <Screen />
      </StrictMode>,
    );
    return { gate: gates.at(-1) as ManagerPinGate, gates, close: unmount };
  }

  /** Starts the action and lets it come as far as it can; `ended` tells how it went. */
  async function start(action: () => Promise<unknown>) {
    // Stays uncalled while the action waits, which keeps "still open" apart from "ended with
    // undefined".
    const ended = vi.fn();
    await act(async () => {
      action().then(
        (answer) => ended({ answer }),
        (failure) => ended({ failure }),
      );
    });
    return ended;
  }

  // Of the failures that reach the gate, 401 and 403 lead to the pad. Any other status, and an
  // error that is no ApiError, comes back unchanged.
  it.each([refusal(500), refusal(409), refusal(0), new TypeError('Failed to fetch')])(
    'lets %s through without asking',
    async (failure) => {
      const { gate } = openScreen();
      const ended = await start(() => gate.run(() => Promise.reject(failure)));
      expect(ended).toHaveBeenCalledWith({ failure });
      expect(screen.queryByRole('dialog')).toBeNull();
    },
  );

  it.each([401, 403])('repeats a call refused with %s once, with the PIN', async (status) => {
    const { gate, gates } = openScreen();
    const call = vi.fn().mockRejectedValueOnce(refusal(status)).mockResolvedValue('booked');
    const ended = await start(() => gate.run(call));
    expect(screen.getByRole('dialog', { name: 'Manager-Freigabe' }).textContent).toContain('Freigabe eines Managers');

    // Seven digits for a pad of six: the sixth starts the approval with 012345, and the 6 that
    // follows is dropped.
    await press(...'0123456');
    expect(call.mock.calls).toEqual([[], ['012345']]);
    expect(ended).toHaveBeenCalledWith({ answer: 'booked' });
    expect(screen.queryByRole('dialog')).toBeNull();
    // The pad has opened and closed by now, and run is still the same function, so callers may
    // keep it.
    expect(gates.at(-1)?.run).toBe(gate.run);
  });

  it('does not ask again after a wrong PIN', async () => {
    const { gate } = openScreen();
    // The repeated call fails with 403, which would open the pad if it were a first attempt. The
    // second attempt is not caught, so its failure goes straight to the caller, even with runOp.
    const call = vi.fn().mockRejectedValueOnce(refusal(401)).mockRejectedValue(refusal(403));
    const ended = await start(() => gate.runOp({ call }));
    await press(...'111111');
    expect(ended).toHaveBeenCalledWith({ failure: refusal(403) });
    expect(screen.queryByRole('dialog')).toBeNull();
  });

  it('never shares a PIN: a newer request cancels the older one and starts empty', async () => {
    const { gate } = openScreen();
    const call = () => Promise.reject(refusal(403));
    const first = await start(() => gate.run(call));
    await press(...'123');
    const second = await start(() => gate.runOp({ call, title: 'Storno' }));
    // Cancelling shows the difference between the two: run fails with the server's first refusal,
    // while runOp below ends with undefined.
    expect(first).toHaveBeenCalledWith({ failure: refusal(403) });
    expect(screen.getByRole('heading').textContent).toBe('Storno');
    // The 123 typed for the first request is gone, because the new request gets a pad of its own.
    expect(display()).toBe('______');

    await press('Escape');
    expect(second).toHaveBeenCalledWith({ answer: undefined });
  });

  it('ends what waits, and what is refused later, when the screen closes', async () => {
    const { gate, close } = openScreen();
    const waiting = await start(() => gate.ask());
    close();
    // The refusal arrives after unmounting. No pad can open, so run fails at once instead of
    // waiting forever.
    const late = await start(() => gate.run(() => Promise.reject(refusal(403))));
    expect(waiting).toHaveBeenCalledWith({ answer: undefined });
    expect(late).toHaveBeenCalledWith({ failure: refusal(403) });
  });
});

describe('the pad', () => {
  const texts = { title: 'Freigabe', reason: 'Bitte PIN', pinLength: 4 };

  it('edits by keys and keyboard, hides the digits and forgets them when it closes', async () => {
    const pad = (open: boolean) => <ManagerPinPad {...texts} open={open} onApprove={vi.fn()} onClose={vi.fn()} />;
    const { rerender } = renderScreen(pad(true));
    // Backspace on an empty pad and the letter x change nothing, so 1, 2 and the tapped 3 leave
    // three stars.
    await press('Backspace', '1', 'x', '2');
    tap('Ziffer 3');
    expect(display()).toBe('***_');
    tap('Rücktaste (Zurück)');
    await press('Backspace');
    expect(display()).toBe('*___');
    tap('Löschen');
    expect(display()).toBe('____');

    tap('Ziffer 9');
    rerender(pad(false));
    rerender(pad(true));
    expect(display()).toBe('____');
  });

  it.each([
    [new ApiError('HTTP_ERROR', 'Gesperrt', 403), 'Gesperrt'],
    ['no message', 'PIN ungültig'],
  ])('is locked while it checks, and starts over after %s', async (failure, text) => {
    // Filled in when the approval starts, so the test decides when it fails and can look at the
    // locked pad first.
    let refuse = (_: unknown) => {};
    const onApprove = vi.fn(
      () =>
        new Promise((_, reject) => {
          refuse = reject;
        }),
    );
    const onClose = vi.fn();
    renderScreen(<ManagerPinPad {...texts} open onApprove={onApprove} onClose={onClose} />);
    await press(...'1234');
    // All of this comes while the check runs: no digit changes, no second approval starts and
    // Escape does not close.
    await press('Backspace', '5', 'Escape');
    fireEvent.click(screen.getByRole('dialog'));
    screen.getByText('Manager-PIN wird geprüft...');
    expect(screen.getAllByRole<HTMLButtonElement>('button').filter((key) => !key.disabled)).toEqual([]);
    expect(onApprove.mock.calls).toEqual([['1234']]);
    expect(onClose).not.toHaveBeenCalled();

    await act(async () => refuse(failure));
    expect(screen.getByRole('alert').textContent).toBe(text);
    expect(display()).toBe('____');
    await press('7');
    expect(screen.queryByRole('alert')).toBeNull();
    // The same click was ignored during the check; now that nothing runs, it closes the pad.
    fireEvent.click(screen.getByRole('dialog'));
    expect(onClose).toHaveBeenCalledOnce();
  });
});
