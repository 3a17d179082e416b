import { act } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { breakStorage } from '../../testing/breakStorage';
import { renderScreen } from '../../testing/renderScreen';
import { useTranslator } from '../i18n/translator';
import { applyDocumentPrefs, setLocale, setTheme } from './appearance';

const root = document.documentElement;
const appearance = () => [root.lang, root.dir, root.dataset.theme];

it.each([
  // stored language, language of the host, stored theme
  ['ar', 'fr', 'dawn', ['ar', 'rtl', 'dawn']],
  ['pt-BR', 'fr', 'light', ['fr', 'ltr', 'light']],
  ['PL', 'pl-PL', 'sepia', ['de', 'ltr', 'dark']],
])('starts with %s stored, %s from the host and the theme %s', (stored, ofHost, theme, expected) => {
  localStorage.setItem('pos-terminal-locale', stored);
  localStorage.setItem('pos-terminal-theme', theme);
  vi.stubGlobal('__POS_LOCALE', ofHost);
  applyDocumentPrefs();
  expect(appearance()).toEqual(expected);
});

it('keeps a choice for the next start', () => {
  setLocale('tr');
  setTheme('dawn');
  expect({ ...localStorage }).toEqual({ 'pos-terminal-locale': 'tr', 'pos-terminal-theme': 'dawn' });
});

it('changes every open screen at once, even where nothing can be stored', () => {
  breakStorage();
  const Items = () => useTranslator()('kitchen.itemCount', { count: 2 });
  const { container } = renderScreen(<Items />);
  expect(container.textContent).toBe('2 Positionen');

  act(() => setLocale('ar'));
  setTheme('light');
  expect([container.textContent, ...appearance()]).toEqual(['صنفان', 'ar', 'rtl', 'light']);
});
