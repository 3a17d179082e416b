/** The ref of an element that replaces the focused one. It also scrolls into view and ends the on-screen keyboard. */
export const takeFocus = (element: HTMLElement | null): void => element?.focus();
