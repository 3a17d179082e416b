/*
 * Runs the whole time clock screen, from PIN gate to stamps, team and corrections, against a
 * stubbed server and a fake clock. `beforeEach` sets one usual answer per operation; a test
 * overrides it, or holds it back to choose the order in which answers arrive. `sentTo` reads back
 * what was requested. Stamps that could not be sent wait in an outbox, which tests empty with
 * `flushTimeClockOutbox`. Displayed times are two hours ahead of the UTC constants, so `NOW` shows
 * as 12:00.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { TimeClockSession } from '../../core/api/timeclock';
import { runBackHandler } from '../../core/navigation/backHandler';
import { getAutoClockEvent, startAutoClockIn } from '../../core/offline/autoClock';
import { countTimeClockOutbox, flushTimeClockOutbox, queueTimeClockToggle } from '../../core/offline/timeClockOutbox';
import { useSessionStore } from '../../core/session/sessionStore';
import { breakStorage } from '../../testing/breakStorage';
import { button, buttons, doubleTap, field, fill, press, settle, textOf } from '../../testing/controls';
import { renderScreen } from '../../testing/renderScreen';
import { stubFetch } from '../../testing/stubFetch';
import { entryOf } from '../../testing/timeEntries';
import { Dialog } from '../../ui/Dialog';
import { TimeClockScreen } from './TimeClockScreen';

// The real cipher works outside the fake clock; the browser tests look at what it stores.
vi.mock('../../core/secrets/secrets', async (original) => ({
  ...(await original()),
  seal: async (text: string) => text,
  unseal: async (text: string) => text,
}));

/**
 * Two hours after `clockIn`, which agrees with the 120 minutes that `sessionOf` gives for the day.
 */
const NOW = '2025-07-01T10:00:00.000Z';
const clockIn = '2025-07-01T08:00:00.000Z';
const LOAD_ERROR = 'Zeiten konnten nicht geladen werden.';
const ANNA = '1111';
const BEN = '2222';

/**
 * Any PIN but Anna's yields Ben. Only Anna may manage the team, so the tests of the team tab sign
 * in as her.
 */
const sessionOf = (pin: string): TimeClockSession => ({
  staff: { name: pin === ANNA ? 'Anna' : 'Ben' },
  open: { clockIn, breakOpenSince: null, breakMinutes: 0 },
  day: { entries: [entryOf({ clockIn })], totalMinutes: 120 },
  week: { totalMinutes: 600 },
  canManageTeam: pin === ANNA,
});

type Answer = (body: { pin: string; action: string }) => Response | Promise<Response>;
type Operation = 'session' | 'stamp' | 'team' | 'correction' | 'clock-toggle-pin';

let server: Record<Operation, Answer>;
let sentTo: (operation: Operation) => Record<string, unknown>[];

const refusal = (status: number, code = 'OTHER', message = 'So nicht.') =>
  Response.json({ error: { code, message } }, { status });

/** The next request stays unanswered until the test answers it. */
function hold(operation: Operation) {
  // Kept to be put back when the held request comes in, so that exactly one request is held. An
  // answer set on `server` before that request would replace the hold; one set afterwards serves
  // the requests that follow.
  const usual = server[operation];
  let answer = (_: Response) => {};
  server[operation] = () => {
    server[operation] = usual;
    return new Promise((resolve) => (answer = resolve));
  };
  // `answer` is looked up at the call. Before the request has come in it is still the empty
  // function, so answering too early does nothing and the request then stays open.
  return (response: Response) => act(async () => answer(response));
}

/**
 * Each argument is one key, so a PIN has to be spread into digits, while `Enter` is passed whole.
 */
const type = (...keys: string[]) => keys.map((key) => fireEvent.keyDown(document.body, { key }));
/**
 * The async form also lets promise callbacks run between timers, and `act` applies the renders
 * they cause.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const goBack = () => act(async () => runBackHandler());
const shows = (text: string) => document.body.textContent.includes(text);
const typedDigits = () => document.querySelectorAll('.clock-dots .filled').length;

async function identify(pin: string) {
  type(...pin, 'Enter');
  await settle();
}

/**
 * Does not check that signing in worked, so tests of a refused or too short PIN can use it as
 * well.
 */
async function openAs(pin: string) {
  const view = renderScreen(<TimeClockScreen />);
  await identify(pin);
  return view;
}

/**
 * Moves the clock-in from 10:00 to 09:30 and gives a reason, which is enough of a change to be
 * sent.
 */
async function saveCorrection() {
  await press('Korrigieren');
  fireEvent.change(screen.getByLabelText('Kommen'), { target: { value: '09:30' } });
  fill('Grund', 'vergessen');
  await press('Korrektur speichern');
}

beforeEach(() => {
  // Only dates and timers are faked. Promises still settle by themselves, without the clock being
  // moved.
  vi.useFakeTimers({
    now: new Date(NOW),
    toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  });
  useSessionStore.setState({ venueId: 'v1' });
  // `clock-toggle-pin` fails by default, so a queued clock-in stays in the outbox until a test
  // lets it through.
  server = {
    session: ({ pin }) => Response.json(sessionOf(pin)),
    stamp: ({ action }) => Response.json({ action, at: NOW }),
    team: () => Response.json({ entries: [], presentCount: 0 }),
    correction: () => new Response(null, { status: 204 }),
    'clock-toggle-pin': () => refusal(503),
  };
  // The last part of the URL names the operation. It is looked up at each request, so an override
  // on `server` works without stubbing again.
  const requests = stubFetch(({ url, body = '' }) => server[url.split('/').at(-1) as Operation](JSON.parse(body)));
  // Lists the bodies in the order of sending. A request that is still held counts as sent.
  sentTo = (operation) =>
    requests.filter(({ url }) => url.endsWith(operation)).map(({ body = '' }) => JSON.parse(body));
});

describe('the gate', () => {
  it('is only a placeholder without a venue', () => {
    useSessionStore.setState({ venueId: undefined });
    renderScreen(<TimeClockScreen onBack={() => {}} />);
    expect(document.body.textContent).toBe('🕐Dieses Gerät ist noch keinem Betrieb zugeordnet.');
  });

  it('takes 4 to 6 digits, and sends them only when asked', async () => {
    await openAs('123');
    expect(textOf('alert')).toBe('Die PIN hat 4 bis 6 Ziffern.');
    await press('Löschen');
    // The seventh digit is dropped, leaving 123456. Backspace makes that 12345, and the 9
    // completes 123459, the PIN expected below. Reaching six digits sends nothing.
    type(...'1234567', 'Backspace', '9');
    await settle();
    expect(screen.queryByRole('alert')).toBeNull();
    expect(sentTo('session')).toEqual([]);

    // While the first PIN is being checked, the gate takes no input: 5555 with Enter fills no dot
    // and sends no second request.
    hold('session');
    await press('Weiter');
    await identify('5555');
    expect(typedDigits()).toBe(0);
    expect(sentTo('session')).toEqual([{ venueId: 'v1', pin: '123459' }]);
  });

  it('leaves the keys to a dialog', async () => {
    renderScreen(<TimeClockScreen />);
    type('1');
    renderScreen(<Dialog label="Einstellungen">…</Dialog>);
    // With the dialog open, neither key reaches the gate: the 2 adds no digit, and Escape removes
    // none.
    type('2', 'Escape');
    await settle();
    expect(typedDigits()).toBe(1);
  });

  // The error code goes before the status: 429 reads as a wrong PIN with `AUTH_PIN_INVALID`, and
  // as throttling otherwise. A 409 shows the server's own message, or the general text if that is
  // empty. The last two answers have a good status but no usable session, one without a body and
  // one without the week's minutes, and must not open the screen either.
  it.each([
    [refusal(429, 'AUTH_PIN_INVALID'), 'PIN ungültig — bitte erneut versuchen.'],
    [refusal(429), 'Zu viele Fehlversuche. Bitte kurz warten.'],
    [refusal(403), 'Dafür fehlt die Berechtigung.'],
    [refusal(409), 'So nicht.'],
    [refusal(409, 'OTHER', ''), LOAD_ERROR],
    [refusal(503), LOAD_ERROR],
    [new Response(null, { status: 204 }), LOAD_ERROR],
    [Response.json({ ...sessionOf(ANNA), week: {} }), LOAD_ERROR],
  ])('stays shut and says why (%#)', async (answer, text) => {
    server.session = () => answer;
    await openAs(ANNA);
    expect(textOf('alert')).toBe(text);
    expect(shows('Wer stempelt?')).toBe(true);
  });
});

describe('a stamp', () => {
  // 465 minutes are 7 hours 45. Missing `netMinutes` count as zero, and `noop` goes before the
  // action, so no clock-out is claimed that did not happen.
  it.each([
    [{ action: 'out', netMinutes: 465 }, 'Ausgestempelt um 12:00 · 7:45 h'],
    [{ action: 'out' }, 'Ausgestempelt um 12:00 · 0,00 h'],
    [{ action: 'break-end', breakMinutes: 15 }, 'Pause beendet — 15 min'],
    [{ action: 'out', noop: true }, 'Nichts zu tun — der Stand war schon so.'],
  ])('answered %j tells so for six seconds', async (answer, text) => {
    server.stamp = () => Response.json({ ...answer, at: NOW });
    await openAs(ANNA);
    // The session is read again after a stamp. That reading fails here, and must neither replace
    // the message nor raise an alert.
    server.session = () => refusal(503);
    await press('Gehen');
    await pass(5999);
    expect(textOf('status')).toBe(text);
    expect(screen.queryByRole('alert')).toBeNull();
    await pass(1);
    expect(screen.queryByRole('status')).toBeNull();
  });

  it.each([
    ['refused', () => refusal(409), 'So nicht.'],
    ['forbidden', () => refusal(403), 'Dafür fehlt die Berechtigung.'],
    ['answered with nothing', () => new Response(null, { status: 204 }), LOAD_ERROR],
    [
      'neither sent nor kept',
      () => {
        // Storage refuses writes from here on, so the stamp cannot be queued after the 503 either.
        // It must then not be reported as saved offline.
        breakStorage('setItem');
        return refusal(503);
      },
      LOAD_ERROR,
    ],
  ])('that is %s reads as failed', async (_case, answer, text) => {
    server.stamp = answer;
    await openAs(ANNA);
    await press('Gehen');
    expect(textOf('alert')).toBe(text);
    expect(screen.queryByRole('status')).toBeNull();
    expect(countTimeClockOutbox()).toBe(0);
  });

  it('shows in the state at once, and in the times as soon as these can be read again', async () => {
    const state = () => document.querySelector('.clock-status')?.textContent;
    await openAs(ANNA);
    // From here on the session cannot be read, so the state has to follow from the stamps alone.
    // At 12:15, 2 h 15 min have passed since 10:00; less the break of 15 minutes, 2 h 0 min
    // remain.
    server.session = () => refusal(503);
    server.stamp = ({ action }) => Response.json({ action, at: new Date().toISOString() });
    await press('Pause');
    await pass(15 * 60_000);
    await press('Pause beenden');
    expect(state()).toBe('●Eingestempelt2 h 0 minseit 10:00 · Pause 15 min');
    await press('Gehen');
    expect(state()).toBe('○Nicht eingestempelt');

    const answer = hold('session');
    await press('Kommen');
    expect(state()).toBe('●Eingestempelt0 h 0 minseit 12:15');
    // The held reading is already under way, so this answer serves the next one. Although the held
    // one fails, the screen reads again and takes over the server's shift, which began at 10:00
    // and has no break: 2 h 15 min at 12:15.
    server.session = ({ pin }) => Response.json(sessionOf(pin));
    await answer(refusal(503));
    expect(state()).toBe('●Eingestempelt2 h 15 minseit 10:00');
  });

  it('waits behind an older one, which is counted when it comes and holds corrections back', async () => {
    await openAs(ANNA);
    // A waiting stamp holds back everybody's next one on this device, not just Ben's. Anna's is
    // queued behind it without being tried, although the server would accept it.
    await act(() => queueTimeClockToggle('v1', BEN, clockIn, 'in'));
    expect(button('Korrigieren')).toMatchObject({ disabled: true, title: 'Korrigieren geht nur mit Netz.' });
    await press('Gehen');
    expect(textOf('status')).toBe('Offline gespeichert — wird automatisch nachgereicht.');
    expect(shows('2 Stempel warten auf Netz.')).toBe(true);
    expect(sentTo('stamp')).toEqual([]);

    server['clock-toggle-pin'] = () => Response.json({});
    await act(flushTimeClockOutbox);
    // The queued stamp goes out with the time of the tap. With the outbox empty again, corrections
    // are possible.
    expect(sentTo('stamp')).toEqual([{ venueId: 'v1', pin: ANNA, action: 'out', at: NOW }]);
    expect(button('Korrigieren').disabled).toBe(false);
  });

  it('that waits opens the way for the next one, and shows in the record once it has arrived', async () => {
    await openAs(ANNA);
    server.stamp = () => refusal(503);
    await press('Pause');
    // The server knows nothing of the queued break yet. If this refresh undid it on the screen,
    // the break could not be ended in the next step.
    await press('⟳ Aktualisieren');
    await press('Pause beenden');
    expect(button('Pause beenden — Keine Pause offen').disabled).toBe(true);
    await press('Gehen');
    expect(shows('3 Stempel warten auf Netz.')).toBe(true);

    server.stamp = () => Response.json({});
    // With nothing left in the outbox, the state comes from the server again, which has no open
    // shift.
    server.session = () => Response.json({ ...sessionOf(ANNA), open: null });
    await act(flushTimeClockOutbox);
    expect(shows('Nicht eingestempelt')).toBe(true);
  });

  describe('after a PIN login whose clock-in is still unanswered', () => {
    let answerClockIn: ReturnType<typeof hold>;

    beforeEach(async () => {
      // Has to come before `startAutoClockIn`, since `hold` catches only a request made after it.
      // Each test below starts with Anna's clock-in sent but unanswered.
      answerClockIn = hold('clock-toggle-pin');
      startAutoClockIn('v1', ANNA, 'Anna');
      await settle();
    });

    it('waits for that answer', async () => {
      await openAs(ANNA);
      await press('Gehen');
      expect(sentTo('stamp')).toEqual([]);
      // The answer releases the stamp without a second tap. Sent earlier, the clock-out could have
      // overtaken the clock-in it belongs to.
      await answerClockIn(Response.json({}));
      expect(textOf('status')).toBe('Ausgestempelt um 12:00 · 0,00 h');
    });

    it('keeps nobody else waiting', async () => {
      await openAs(BEN);
      await press('Gehen');
      // Taken before the clock-in is answered. Read afterwards, the list could not show whether
      // Ben's stamp had waited for it.
      const stampsBeforeAnswer = sentTo('stamp');
      await answerClockIn(Response.json({}));
      expect(stampsBeforeAnswer).toMatchObject([{ pin: BEN, action: 'out' }]);
    });

    it('ends what the launcher says of it, but only as the same person', async () => {
      await answerClockIn(Response.json({}));
      await openAs(BEN);
      // Ben's stamp leaves the launcher's message about Anna alone; only her own stamp further
      // down clears it.
      await press('Gehen');
      expect(getAutoClockEvent()).not.toBeNull();
      await press('Fertig');
      await identify(ANNA);
      await press('Gehen');
      expect(getAutoClockEvent()).toBeNull();
    });

    it('waits no longer than that may take, and is queued behind the clock-in', async () => {
      await openAs(ANNA);
      await press('Gehen');
      // After ten seconds the stamp stops waiting and is queued. The clock-in keeps its own time,
      // 10:00:00, while the stamp takes the end of the wait, 10:00:10, so it cannot lie before the
      // clock-in.
      await pass(10_000);
      expect(textOf('status')).toBe('Offline gespeichert — wird automatisch nachgereicht.');

      server['clock-toggle-pin'] = () => Response.json({});
      await act(flushTimeClockOutbox);
      expect(sentTo('clock-toggle-pin').at(-1)).toMatchObject({ direction: 'in', at: NOW });
      // Until then, the clock-in could still have been booked.
      expect(sentTo('stamp')).toMatchObject([{ action: 'out', at: '2025-07-01T10:00:10.000Z' }]);
    });

    it('is offered as soon as the clock-in has been booked', async () => {
      server.session = () => Response.json({ ...sessionOf(ANNA), open: null });
      await openAs(ANNA);
      // The first reading came before the booking and showed no open shift. Unless the booked
      // clock-in causes a new reading, the button stays disabled.
      server.session = ({ pin }) => Response.json(sessionOf(pin));
      await answerClockIn(Response.json({}));
      expect(button('Gehen').disabled).toBe(false);
    });
  });

  it('is queued for the time of the tap, even when the screen has closed meanwhile', async () => {
    const view = await openAs(ANNA);
    // This stamp is never answered. After ten seconds it counts as unsent and goes to the outbox,
    // with the time of the tap and not that of giving up, even though the screen is gone by then.
    hold('stamp');
    await press('Gehen');
    view.unmount();
    await pass(10_000);
    expect(countTimeClockOutbox()).toBe(1);
    await act(flushTimeClockOutbox);
    expect(sentTo('stamp').at(-1)).toMatchObject({ action: 'out', at: NOW });
  });

  it('is made as the person who tapped, and its late answer reaches nobody else', async () => {
    await openAs(ANNA);
    const answer = hold('stamp');
    // Both taps end up as stamps under Anna's PIN, whoever is signed in when they complete. Ben's
    // PIN goes only with his own tap.
    await doubleTap(button('Gehen'));
    await press('Fertig');
    await identify(BEN);
    await answer(Response.json({ action: 'out', at: NOW }));
    expect(textOf('heading')).toBe('Hallo, Ben');
    expect(screen.queryByRole('status')).toBeNull();

    await press('Pause');
    expect(sentTo('stamp').map(({ pin }) => pin)).toEqual([ANNA, ANNA, BEN]);
  });

  it.each([
    ['refused', () => refusal(409), 'So nicht.'],
    ['throttled', () => refusal(429), 'Zu viele Fehlversuche. Bitte kurz warten.'],
    [
      'neither sent nor kept',
      () => {
        breakStorage('setItem');
        return refusal(503);
      },
      LOAD_ERROR,
    ],
  ])('that is %s after signing off says so at the gate, where somebody may be typing', async (_case, answer, text) => {
    await openAs(ANNA);
    const answerStamp = hold('stamp');
    await press('Gehen');
    await press('Fertig');
    // Signing off has removed the view that would have shown the failure, so the gate has to. The
    // two digits typed meanwhile must survive the alert.
    type('1', '2');
    await answerStamp(answer());
    expect(textOf('alert')).toBe(text);
    expect(typedDigits()).toBe(2);
  });

  it('that is refused once the next person has come stays unsaid', async () => {
    async function stampAndLeave() {
      await openAs(ANNA);
      const answer = hold('stamp');
      await press('Gehen');
      await press('Fertig');
      return answer;
    }
    const answerFirst = await stampAndLeave();
    server.session = () => refusal(401, 'AUTH_INVALID_PIN');
    await identify(BEN);
    // Ben's failed sign-in already counts as the next person. The late throttling of Anna's stamp
    // must not replace the message about his own PIN.
    await answerFirst(refusal(429));
    expect(textOf('alert')).toBe('PIN ungültig — bitte erneut versuchen.');
    // Takes the first screen away; otherwise `openAs` would render a second one beside it, and
    // queries would find both.
    cleanup();

    server.session = ({ pin }) => Response.json(sessionOf(pin));
    const answerSecond = await stampAndLeave();
    await identify(BEN);
    // Back at the gate after Ben's visit, the refusal of Anna's stamp still stays unsaid, as the
    // next person there would take it for their own.
    await press('Fertig');
    await answerSecond(refusal(409));
    expect(screen.queryByRole('alert')).toBeNull();
  });
});

describe('the session', () => {
  it('counts on without asking the server', async () => {
    await openAs(ANNA);
    await pass(60_000);
    // One minute on, the 120 minutes of the day are 121, shown in three places. The 600 of the
    // week are 601, which is 10.02 hours.
    expect(screen.getAllByText('2 h 1 min')).toHaveLength(3);
    expect(shows('10 h 1 min 10.02 h')).toBe(true);
    expect(sentTo('session')).toHaveLength(1);
  });

  it('is not brought back by a late answer', async () => {
    await openAs(ANNA);
    const answer = hold('session');
    await press('⟳ Aktualisieren');
    await press('Fertig');
    // Arrives after signing off. Taking it over would sign Anna in again without her PIN.
    await answer(Response.json(sessionOf(ANNA)));
    expect(textOf('heading')).toBe('Wer stempelt?');
  });

  it('is read anew when a clock-in has left the queue during the first reading', async () => {
    await queueTimeClockToggle('v1', ANNA, clockIn, 'in');
    const answer = hold('session');
    await openAs(ANNA);
    server['clock-toggle-pin'] = () => Response.json({});
    await act(flushTimeClockOutbox);
    // This answer still describes the time before the clock-in was booked. The screen must read
    // once more and then finds the open shift in the usual answer.
    await answer(Response.json({ ...sessionOf(ANNA), open: null }));
    expect(shows('Nicht eingestempelt')).toBe(false);
  });

  describe('with a clock-in that waits', () => {
    const isOut = () => shows('Nicht eingestempelt');

    beforeEach(async () => {
      await openAs(ANNA);
      // The dialog is opened before anything is queued, because a waiting stamp disables its
      // button. Tests that need the screen's own buttons close it with Escape first.
      await press('Korrigieren');
      fill('Grund', 'vergessen');
      await act(() => queueTimeClockToggle('v1', ANNA, clockIn, 'in'));
      server['clock-toggle-pin'] = () => Response.json({});
    });

    it('is read anew once that has left, whoever sent it, under a half-typed correction', async () => {
      server.session = () => Response.json({ ...sessionOf(ANNA), open: null });
      await act(flushTimeClockOutbox);
      expect(isOut()).toBe(true);
      expect(field('Grund').value).toBe('vergessen');
      // One reading at sign-in and one after the outbox was emptied. The second must not reset the
      // form, so the typed reason is still there.
      expect(sentTo('session')).toHaveLength(2);
    });

    it('is read anew also when the stamp that sent it was refused, and goes on saying so', async () => {
      type('Escape');
      server.stamp = () => refusal(409);
      server.session = () => Response.json({ ...sessionOf(ANNA), open: null });
      // The tap first sends the waiting clock-in, then the stamp, and only the stamp is refused.
      // The booked clock-in still calls for a new reading, which must not wipe the alert.
      await press('Gehen');
      expect(isOut()).toBe(true);
      expect(textOf('alert')).toBe('So nicht.');
    });

    it('does not fall back behind a stamp made during that reading', async () => {
      type('Escape');
      const answer = hold('session');
      await act(flushTimeClockOutbox);
      server.session = () => Response.json({ ...sessionOf(ANNA), open: null });
      await press('Gehen');
      // This reading began before the clock-out and still reports Anna as clocked in. The later
      // stamp has to win.
      await answer(Response.json(sessionOf(ANNA)));
      expect(isOut()).toBe(true);
    });
  });

  it('goes back through dialog, tab and person, and leaves the rest to the shell', async () => {
    await openAs(ANNA);
    await press('Korrigieren');
    // Each step back closes one layer: the dialog, then the team tab, then the session. `false` at
    // the gate tells the caller that nothing was left to close.
    expect(await goBack()).toBe(true);
    expect(screen.queryByRole('dialog')).toBeNull();
    await press('Team');
    await goBack();
    expect(button('Meine Zeiten').ariaPressed).toBe('true');
    await goBack();
    expect(textOf('heading')).toBe('Wer stempelt?');
    expect(await goBack()).toBe(false);
  });

  // An empty list and an unusable answer must not look alike: `{}` comes with a good status, yet
  // reads as a failure and not as a team in which nobody has stamped.
  it.each([
    [Response.json({ entries: [], presentCount: 0 }), 'Heute hat noch niemand gestempelt.'],
    [refusal(403), 'Die Team-Übersicht ist Inhabern und Managern vorbehalten.'],
    [refusal(409), LOAD_ERROR],
    [Response.json({}), LOAD_ERROR],
  ])('says why it has no team to show (%#)', async (response, text) => {
    await openAs(ANNA);
    const answer = hold('team');
    await press('Team');
    expect(shows('Lade Zeiten …')).toBe(true);
    await answer(response);
    expect(shows(text)).toBe(true);
  });

  it('reads the team anew on its tab, and keeps the latest of two answers', async () => {
    await openAs(ANNA);
    await press('Team');
    const answerFirst = hold('team');
    await press('⟳ Aktualisieren');
    server.team = () => Response.json({ entries: [{ id: 't1', staffName: 'Ben', clockIn }], presentCount: 1 });
    await press('⟳ Aktualisieren');
    // The older refresh fails after the newer one has succeeded. Its late failure must not remove
    // the list already shown.
    await answerFirst(refusal(503));
    expect(textOf('listitem')).toContain('Ben');
  });

  it('does not take a team that failed to load for an empty one', async () => {
    server.team = () => refusal(503);
    await openAs(ANNA);
    await press('Team');
    hold('team');
    // Pressing the tab again starts another reading. As none has succeeded so far, the screen
    // shows it as loading, not as an empty team.
    await press('Team');
    expect(shows('Lade Zeiten …')).toBe(true);
  });
});

describe('a correction', () => {
  it('that changes nothing is not sent', async () => {
    await openAs(ANNA);
    await press('Korrigieren');
    // A reason alone changes nothing in the entry, so saving is stopped with the text for invalid
    // times. The next edit clears that message.
    fill('Grund', 'vergessen');
    await press('Korrektur speichern');
    expect(textOf('alert')).toBe('„Gehen“ muss nach „Kommen“ liegen.');
    fill('Grund', 'doch nicht');
    expect(screen.queryByRole('alert')).toBeNull();
    expect(sentTo('correction')).toEqual([]);
  });

  it.each([
    [refusal(409), 'So nicht.'],
    [refusal(401, 'AUTH_INVALID_PIN'), LOAD_ERROR],
  ])('that fails says so in its dialog and on the screen (%#)', async (answer, text) => {
    server.correction = () => answer;
    await openAs(ANNA);
    await saveCorrection();
    // The same text appears twice, in the dialog and on the screen behind it. A refused PIN gets
    // the general text here and does not bring up the manager PIN field.
    expect(screen.getAllByRole('alert').map((alert) => alert.textContent)).toEqual([text, text]);
    expect(screen.queryByLabelText('Manager-PIN')).toBeNull();
  });

  it('completes after its dialog was closed, reloads a team once seen, and leaves a newer dialog open', async () => {
    await openAs(ANNA);
    // Visiting the tab once loads the team, and only a team once seen is reloaded after a
    // correction. With one reading each before and after, both counts end at two.
    await press('Team');
    await press('Meine Zeiten');
    const answer = hold('correction');
    await saveCorrection();
    type('Escape');
    await press('Korrigieren');
    // Belongs to the dialog closed with Escape. By now a second one is open, and it must stay.
    await answer(Response.json({}));
    expect(textOf('status')).toBe('Korrektur gespeichert.');
    expect(buttons('Korrektur speichern')).toHaveLength(1);
    expect([sentTo('session').length, sentTo('team').length]).toEqual([2, 2]);
    await pass(6000);
    expect(screen.queryByRole('status')).toBeNull();
  });
});
