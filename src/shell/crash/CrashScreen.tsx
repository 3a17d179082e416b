/*
 * Shows a thrown value as message and stack, followed by the component stack if there is one, and
 * offers two ways to reload. One of them drops the stored session state first, for a crash that
 * the stored state would bring back at every start.
 */
import type { CSSProperties } from 'react';
import { reloadPage } from '../../core/host/host';
import { forgetSessionState } from '../../core/session/persistence';
import { messageOf } from '../../core/values';

// Texts and styles stand here because catalogue, theme and style sheet may be the very things that failed.
const styles = {
  page: {
    position: 'fixed',
    inset: 0,
    display: 'grid',
    gridTemplateColumns: 'minmax(0, 1fr)',
    gridAutoRows: 'max-content',
    gap: 16,
    padding: 'max(24px, env(safe-area-inset-top)) 24px 24px',
    overflowY: 'auto',
    background: '#181318',
    color: '#f6f2f6',
    colorScheme: 'dark',
    font: '16px / 1.4 system-ui, sans-serif',
  },
  heading: { margin: 0, color: '#ffbfb8', fontSize: 24 },
  text: { margin: 0, fontSize: 16 },
  buttons: { display: 'flex', gap: 12 },
  button: {
    minHeight: 48,
    padding: '8px 16px',
    border: 0,
    borderRadius: 10,
    background: '#433b43',
    color: 'inherit',
    font: 'inherit',
    fontWeight: 600,
  },
  trace: {
    margin: '8px 0 0',
    padding: 16,
    overflowX: 'auto',
    borderRadius: 10,
    background: '#110d11',
    font: '13px / 1.5 ui-monospace, monospace',
  },
} satisfies Record<string, CSSProperties>;

interface CrashScreenProps {
  failure: unknown;
  /**
   * Missing at the first draw: ErrorBoundary switches to this screen as soon as it has the failure
   * and gets the component stack only afterwards, in componentDidCatch.
   */
  componentStack?: string | null;
}

export function CrashScreen({ failure, componentStack }: CrashScreenProps) {
  // Any value can be thrown, and only an Error is sure to have a stack. For a thrown string the
  // trace holds the message alone.
  const stack = failure instanceof Error ? failure.stack : undefined;

  // The order matters: the reloaded page starts from what is stored, so the state must be gone
  // before the reload.
  function forgetAndReload() {
    forgetSessionState();
    reloadPage();
  }

  // Language and direction are fixed because the texts are German whatever language the app was
  // set to.
  return (
    <main lang="de" dir="ltr" style={styles.page}>
      <h1 style={styles.heading}>⚠ POS-Frontend ist abgestürzt</h1>
      <p role="alert" style={styles.text}>
        Das ist ein Bug — bitte den Stack-Trace unten an den Entwickler schicken.
      </p>
      <div style={styles.buttons}>
        <button type="button" style={{ ...styles.button, background: '#c9292f' }} onClick={forgetAndReload}>
          🗑️ Cache leeren + Reload
        </button>
        <button type="button" style={styles.button} onClick={reloadPage}>
          ↻ Nur Reload
        </button>
      </div>
      <Trace title="Error" text={`${messageOf(failure)}\n\n${stack ?? ''}`} />
      {componentStack && <Trace title="Component-Stack" text={componentStack} />}
    </main>
  );
}

/**
 * Line breaks of the text are kept, and a long line scrolls inside its own box. The page's
 * minmax(0, 1fr) column stops such a line from widening the whole screen.
 */
function Trace({ title, text }: { title: string; text: string }) {
  return (
    <section>
      <h2 style={styles.text}>{title}</h2>
      <pre style={styles.trace}>{text}</pre>
    </section>
  );
}
