import { screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { type AutoClockEvent, getAutoClockEvent } from '../../core/offline/autoClock';
import { renderScreen } from '../../testing/renderScreen';
import { AutoClockBanner } from './AutoClockBanner';

vi.mock('../../core/offline/autoClock', { spy: true });

const BUFFERED = 'Stempel offline gespeichert — wird automatisch nachgereicht.';

it.each<[Pick<AutoClockEvent, 'kind' | 'noop'>, string | undefined, boolean | undefined]>([
  [{ kind: 'in' }, 'Eingestempelt: Lena', false],
  [{ kind: 'in', noop: true }, 'Lena ist bereits eingestempelt', false],
  [{ kind: 'offline-in' }, BUFFERED, true],
  [{ kind: 'offline-out' }, BUFFERED, true],
  [{ kind: 'out' }, undefined, undefined],
])('reports %j', (event, text, isWarning) => {
  vi.mocked(getAutoClockEvent).mockReturnValue({ ...event, staffName: 'Lena', at: '2025-03-01T10:00:00Z' });
  renderScreen(<AutoClockBanner />);

  const banner = screen.queryByRole('status');
  expect(banner?.querySelector('p')?.textContent).toBe(text);
  expect(banner?.classList.contains('offline')).toBe(isWarning);
});
