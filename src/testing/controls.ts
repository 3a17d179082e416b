// Controls by the words on them. Amounts are written with a plain space, although `Intl` prints a no-break one.

import { act, fireEvent, screen } from '@testing-library/react';

const plain = (text: string) => text.replaceAll('\u00a0', ' ');

export const buttons = (name: string) =>
  screen.queryAllByRole<HTMLButtonElement>('button', { name: (found) => plain(found) === name });

export const button = (name: string) =>
  screen.getByRole<HTMLButtonElement>('button', { name: (found) => plain(found) === name });

export const field = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name });

export const textOf = (role: string) => plain(screen.getByRole(role).textContent);

/** Lets the answers arrive that are ready. */
export const settle = () => act(async () => {});

export async function press(control: string | HTMLElement): Promise<void> {
  fireEvent.click(typeof control === 'string' ? button(control) : control);
  await settle();
}

/** Both taps land before the screen is drawn again. */
export const doubleTap = (control: HTMLElement) =>
  act(async () => {
    control.click();
    control.click();
  });

export const fill = (name: string, value: string) => fireEvent.change(field(name), { target: { value } });
