/*
 * Checks that the late answer to an order request is dropped once another menu has opened.
 * `stubFetch` parks each request in `waiting`, so the test decides when each one settles.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import { LocaleProvider } from '../../../core/i18n/LocaleProvider';
import { stubFetch } from '../../../testing/stubFetch';
import { anOrder, aTable } from '../floor.fixture';
import { useTableDialogs } from './useTableDialogs';

const tableWithOrder = (id: string) => aTable(`T${id}`, { openOrder: anOrder({ id }) });
const [first, second] = [tableWithOrder('1'), tableWithOrder('2')];

const details = (orderNumber: string) => Response.json({ orderNumber, items: [] });

it.each([
  ['answer', () => details('1')],
  ['failure', () => Promise.reject(new TypeError('Failed to fetch'))],
])('the late %s to a pick does not show over the next menu, nor instead of the next pick', async (_, outcome) => {
  const waiting: ((answer: Response | Promise<Response>) => void)[] = [];
  stubFetch(() => new Promise((resolve) => waiting.push(resolve)));
  const { result } = renderHook(() => useTableDialogs('token', false), { wrapper: LocaleProvider });
  const openMenu = ({ id }: typeof first) => act(() => result.current.setSheetTableId(id));

  openMenu(first);
  act(() => result.current.pickTableAction('mergeTables', first));
  openMenu(second);
  // Request 0 belongs to the first table and settles under the second table's menu. It must open
  // no dialog and leave no error.
  await act(async () => waiting[0]?.(outcome()));
  expect(result.current).toMatchObject({ orderOps: null, orderError: null });

  // Dropping the first pick must not block the next: request 1 still opens its dialog, with order
  // number 2.
  act(() => result.current.pickTableAction('mergeTables', second));
  await act(async () => waiting[1]?.(details('2')));
  expect(result.current).toMatchObject({ orderOps: { orderId: '2', orderNumber: '2' }, orderError: null });
});
