import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import { setOskPref, useOskPref, useProductImagesPref } from './switches';

it('has each switch on until that very switch is turned off', () => {
  localStorage.setItem('pos-terminal-product-images', 'no');
  const renderSwitches = () => renderHook(() => [useProductImagesPref(), useOskPref()]).result;
  const open = renderSwitches();
  expect(open.current).toEqual([true, true]);

  act(() => setOskPref(false));
  expect(open.current).toEqual([true, false]);
  expect(renderSwitches().current).toEqual([true, false]);
  expect(localStorage.getItem('pos-terminal-osk')).toBe('off');
});
