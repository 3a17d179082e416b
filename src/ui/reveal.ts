/** As a `ref`: scrolls the element into view when it appears, or when the ref passes to it. */
export function reveal(element: HTMLElement | null): void {
  element?.scrollIntoView?.({ block: 'nearest', inline: 'nearest' });
}
