// What a host shows of itself: a bar at the window's upper edge that unfolds. Its shadow root is closed, so that
// neither the terminal's styles nor a test's queries reach into it.

import type { Faults } from './faults';
import styles from './tray.css?inline';

// The bar lies in the safe area, like a phone's status bar: the terminal keeps its controls out of it.
const RESERVE_BAR = ':root:root { --safe-top: 20px; }';

export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]>,
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const created = Object.assign(document.createElement(tag), properties);
  created.append(...children);
  return created;
}

interface TrayContent {
  summary(): string;
  body(): Node[];
}

/** Answers the function that draws the tray anew. */
export function mountTray({ summary, body }: TrayContent): () => void {
  const bar = element('summary', {});
  const sheet = element('div', { className: 'sheet' });
  const tray = element('details', { className: 'tray', dir: 'ltr', lang: 'en', ontoggle: redraw }, bar, sheet);
  const holder = element('aside', { id: 'demo-host' });
  holder.attachShadow({ mode: 'closed' }).append(element('style', {}, styles), tray);

  function redraw() {
    bar.textContent = summary();
    sheet.replaceChildren(...(tray.open ? body() : []));
  }

  addEventListener('DOMContentLoaded', () => {
    document.head.append(element('style', {}, RESERVE_BAR));
    document.documentElement.append(holder);
    redraw();
  });
  return redraw;
}

export function faultSwitches<Step extends string>(faults: Faults<Step>, messages: Record<Step, string>): Node {
  const switches = (Object.entries(messages) as [Step, string][]).map(([step, message]) => {
    const box = element('input', { type: 'checkbox', checked: faults.get(step) !== undefined });
    box.onchange = () => faults.set(step, box.checked ? { message } : undefined);
    return element('label', {}, box, message);
  });
  return element('details', { className: 'faults' }, element('summary', {}, 'Make something fail'), ...switches);
}
