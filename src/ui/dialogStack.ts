// The open dialogs share one keyboard: Escape and Tab belong to the one on top.

interface OpenDialog {
  backdrop: HTMLElement;
  box: HTMLElement;
  /** Answers whether the dialog below gets the key as well. */
  onEscape(event: KeyboardEvent): boolean;
}

const TABBABLE = ':is(button, input, select, textarea, a[href], [tabindex]):not(:disabled, [tabindex="-1"])';

const openDialogs: OpenDialog[] = [];

export const isDialogOpen = (): boolean => openDialogs.length > 0;

/** Whether the element lies in the dialog that has the keyboard. */
export const isInTopDialog = (element: Element | null): boolean => topFirst()[0]?.backdrop.contains(element) ?? false;

export function registerDialog(dialog: OpenDialog): () => void {
  openDialogs.push(dialog);
  window.addEventListener('keydown', onKeyDown);
  return () => {
    openDialogs.splice(openDialogs.indexOf(dialog), 1);
    if (!isDialogOpen()) window.removeEventListener('keydown', onKeyDown);
  };
}

function topFirst(): OpenDialog[] {
  const layer = ({ backdrop }: OpenDialog) => Number(getComputedStyle(backdrop).zIndex) || 0;
  return [...openDialogs].reverse().sort((a, b) => layer(b) - layer(a));
}

function onKeyDown(event: KeyboardEvent): void {
  if (event.defaultPrevented) return;
  if (event.key === 'Escape') topFirst().every((dialog) => dialog.onEscape(event));
  if (event.key === 'Tab') keepFocusInside(event);
}

function keepFocusInside(event: KeyboardEvent): void {
  const box = topFirst()[0]?.box;
  const focused = document.activeElement;
  if (!box || focused?.closest('[data-osk-root]')) return;

  const stops = [...box.querySelectorAll<HTMLElement>(TABBABLE)].filter((stop) => stop.getClientRects().length > 0);
  if (event.shiftKey) stops.reverse();
  if (focused === stops.at(-1) || focused === box || !box.contains(focused)) {
    event.preventDefault();
    stops[0]?.focus();
  }
}
