import { expect, it } from 'vitest';
import { applyOskEdit, deleteBackwards, insertText, isOskTarget, type OskField } from './fieldEditing';

function create(markup: string): OskField {
  document.body.innerHTML = markup;
  return document.body.firstElementChild as OskField;
}

it.each([
  ['<input>', true],
  ['<input type="">', true],
  ['<input type="TEL">', true],
  ['<input type="search" inputmode="none">', true],
  ['<textarea></textarea>', true],
  ['<input type="number">', false],
  ['<input type="time">', false],
  ['<input type="unheard-of">', false],
  ['<input disabled>', false],
  ['<textarea readonly></textarea>', false],
  ['<select></select>', false],
  ['<p contenteditable></p>', false],
])('%s gets the keyboard: %s', (markup, isTarget) => {
  expect(isOskTarget(create(markup))).toBe(isTarget);
});

// Brackets mark the selection.
it.each([
  ['a[]c', insertText('b'), 'ab[]c'],
  ['a[bc]d', insertText('SS'), 'aSS[]d'],
  ['ab[]c', deleteBackwards, 'a[]c'],
  ['a[bc]d', deleteBackwards, 'a[]d'],
  ['[]ab', deleteBackwards, '[]ab'],
  ['a🍕[]', deleteBackwards, 'a[]'],
])('edits %s', (before, edit, after) => {
  const field = create(`<input value="${before.replace(/[[\]]/g, '')}">`);
  field.setSelectionRange(before.indexOf('['), before.indexOf(']') - 1);
  applyOskEdit(field, edit);
  field.setRangeText('[]');
  expect(field.value).toBe(after);
});

it.each([
  ['<input type="email" value="a@b">', insertText('c'), 'a@bc'],
  ['<input type="email" value="a@b" maxlength="3">', insertText('c'), 'a@b'],
  ['<input type="email" value="a@b" maxlength="1">', deleteBackwards, 'a@'],
  ['<input type="email" value="a@b" disabled>', insertText('c'), 'a@b'],
])('does to %s no more than typing could', (markup, edit, after) => {
  const field = create(markup);
  applyOskEdit(field, edit);
  expect(field.value).toBe(after);
});
