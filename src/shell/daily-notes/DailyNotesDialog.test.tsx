/*
 * Runs the dialog on fake timers against a mocked notes API, so that polls and the wait after a
 * new note can be stepped through to the millisecond. Each case sets what the server answers, lets
 * time pass and compares the dialog's whole text.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { apiClient } from '../../core/api/client';
import type { DailyNote } from '../../core/api/dailyNotes';
import { renderScreen } from '../../testing/renderScreen';
import { DailyNotesDialog } from './DailyNotesDialog';
import { DAILY_NOTES_POLL_MS } from './useDailyNotes';

/**
 * The body equals the id, so the expected texts show which note is up.
 */
const note = (id: string, more?: Partial<DailyNote>): DailyNote => ({ id, body: id, priority: 'NORMAL', ...more });

/**
 * Takes anything, since some cases send answers that are no list of notes.
 */
const serve = (notes: unknown) => vi.mocked(apiClient.dailyNotes.unacked).mockResolvedValue(notes as DailyNote[]);
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
/**
 * Clicks without a pointerdown, and has no effect while the button is disabled.
 */
const acknowledge = () => act(async () => screen.getByRole('button').click());
const shown = () => screen.queryByRole('dialog')?.textContent;

async function show(notes: unknown) {
  serve(notes);
  const view = renderScreen(<DailyNotesDialog token="token" />);
  // The first step lets the first answer arrive and the note appear; the next 500 ms outlast the
  // wait in which a new note takes no tap.
  await pass(0);
  await pass(500);
  return view;
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(apiClient.dailyNotes, 'unacked');
  // Acknowledging fails unless a case says otherwise, so moving on and remembering a note must
  // work without the server.
  vi.spyOn(apiClient.dailyNotes, 'acknowledge').mockRejectedValue(new Error('offline'));
});

it('keeps the running list through a poll, and never shows an acknowledged note again', async () => {
  await show([note('a', { title: 'Nüsse', priority: 'URGENT', authorName: 'Petra' }), note('b', { title: '' })]);
  // The new answer arrives while "a" is up and must not replace the list. Once both notes are
  // acknowledged, the same answer yields only "c", and a single note has no counter.
  serve([note('c'), note('b'), note('a')]);
  await pass(DAILY_NOTES_POLL_MS);
  expect(shown()).toBe('📣NüsseWichtiga— Petra1 / 2Verstanden — weiter');

  await acknowledge();
  expect(shown()).toBe('📣Tagesaushangb2 / 2Verstanden');
  await pass(500);
  await acknowledge();
  expect(shown()).toBeUndefined();

  await pass(DAILY_NOTES_POLL_MS);
  expect(shown()).toBe('📣TagesaushangcVerstanden');
});

it('acknowledges once when tapped twice', async () => {
  // The request never settles, so the button stays disabled after the first tap.
  vi.mocked(apiClient.dailyNotes.acknowledge).mockReturnValue(new Promise(() => {}));
  await show([note('a'), note('b')]);
  await acknowledge();
  await acknowledge();
  expect(apiClient.dailyNotes.acknowledge).toHaveBeenCalledExactlyOnceWith('token', 'a');
});

it('does not take the second tap of a double tap for the next note', async () => {
  await show([note('a'), note('b')]);
  await pass(3000);
  await acknowledge();
  // The second note takes no tap at 499 ms and takes one at 500.
  await pass(499);
  await acknowledge();
  expect(shown()).toContain('2 / 2');
  await pass(1);
  await acknowledge();
  expect(shown()).toBeUndefined();
});

it('takes no tap of a cashier who is still ringing up when it appears', async () => {
  await show([]);
  serve([note('a')]);
  await pass(DAILY_NOTES_POLL_MS);
  // Five taps 200 ms apart reach a full second, twice the wait, and still none counts: each press
  // starts the wait anew. Only after 500 ms without a press does a tap go through.
  for (let tap = 0; tap < 5; tap++) {
    await pass(200);
    fireEvent.pointerDown(screen.getByRole('button'));
    await acknowledge();
  }
  expect(shown()).toBeDefined();

  await pass(500);
  fireEvent.pointerDown(screen.getByRole('button'));
  await acknowledge();
  expect(shown()).toBeUndefined();
});

it('leaves out of a note what is no text', async () => {
  // The null entry is dropped. The other note stays, with the default heading, an empty body and
  // no author.
  await show([null, { id: 'a', title: { de: 'Nüsse' }, body: { blocks: [] }, authorName: { id: 7 } }]);
  expect(shown()).toBe('📣TagesaushangVerstanden');
});

it('keeps polling after an answer that is no list, until the operator leaves', async () => {
  const { unmount } = await show({ notes: [] });
  expect(shown()).toBeUndefined();
  serve([note('a')]);
  await pass(DAILY_NOTES_POLL_MS);
  expect(shown()).toBeDefined();

  unmount();
  await pass(DAILY_NOTES_POLL_MS);
  // One read at the start and one after the interval; the interval after unmounting adds none.
  expect(apiClient.dailyNotes.unacked).toHaveBeenCalledTimes(2);
});
