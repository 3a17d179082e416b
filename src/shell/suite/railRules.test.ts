import { expect, it } from 'vitest';
import { initialsOf } from './railRules';

it.each([
  ['anna maria berg', 'AB'],
  ['  lena ', 'L'],
  ['😀x \t émile', '😀É'],
  ['   ', '–'],
  [undefined, '–'],
])('the initials of %j are %s', (name, initials) => {
  expect(initialsOf(name)).toBe(initials);
});
