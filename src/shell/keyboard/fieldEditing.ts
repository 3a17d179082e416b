export type OskField = HTMLInputElement | HTMLTextAreaElement;

/** From a field's text and selection to its new text and caret. */
type OskEdit = (text: string, start: number, end: number) => { text: string; caret: number };

export const OSK_INPUT_TYPES = ['text', 'search', 'email', 'tel', 'url', 'password', ''];

export function isOskTarget(element: EventTarget | null): element is OskField {
  if (!(element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement)) return false;
  if (element.readOnly || element.disabled) return false;
  if (element instanceof HTMLTextAreaElement) return true;
  return OSK_INPUT_TYPES.includes((element.getAttribute('type') ?? 'text').toLowerCase());
}

export const insertText =
  (inserted: string): OskEdit =>
  (text, start, end) => ({ text: text.slice(0, start) + inserted + text.slice(end), caret: start + inserted.length });

export const deleteBackwards: OskEdit = (text, start, end) => {
  // By code points: half an emoji is no valid text.
  const kept = start === end ? [...text.slice(0, start)].slice(0, -1).join('') : text.slice(0, start);
  return { text: kept + text.slice(end), caret: kept.length };
};

/** Changes the field as typing would, so that the screen that owns it needs to know nothing of the keyboard. */
export function applyOskEdit(field: OskField, edit: OskEdit): void {
  const start = field.selectionStart ?? field.value.length;
  const { text, caret } = edit(field.value, start, field.selectionEnd ?? start);
  const outgrowsLimit = field.maxLength >= 0 && text.length > Math.max(field.maxLength, field.value.length);
  if (outgrowsLimit || !isOskTarget(field)) return;

  // React wraps `value` on the element and would take a plain assignment for its own: use the setter of the class.
  Reflect.set(Object.getPrototypeOf(field), 'value', text, field);
  field.dispatchEvent(new Event('input', { bubbles: true }));
  try {
    field.setSelectionRange(caret, caret);
  } catch {
    // An e-mail field has no caret to place; it is edited at its end.
  }
  if (caret === text.length) scrollToEnd(field);
}

/** A field follows its caret only when real keys are pressed. */
function scrollToEnd(field: OskField): void {
  field.scrollLeft = getComputedStyle(field).direction === 'rtl' ? -field.scrollWidth : field.scrollWidth;
  field.scrollTop = field.scrollHeight;
}
