/** For a control that vanishes as it is pressed: the click at the end of that press would hit what lies beneath. */
export function swallowClickOfThisPress(): void {
  window.addEventListener('click', swallow, true);
  window.addEventListener('pointerdown', stopSwallowing, true);
}

function swallow(event: MouseEvent): void {
  const comesFromPointer = event.detail > 0;
  if (comesFromPointer) {
    event.preventDefault();
    event.stopPropagation();
  }
  stopSwallowing();
}

function stopSwallowing(): void {
  window.removeEventListener('click', swallow, true);
  window.removeEventListener('pointerdown', stopSwallowing, true);
}
