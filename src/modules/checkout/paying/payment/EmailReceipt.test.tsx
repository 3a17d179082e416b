import { screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { button, fill, press, settle, textOf } from '../../../../testing/controls';
import { renderScreen } from '../../../../testing/renderScreen';
import { EmailReceipt } from './EmailReceipt';

it('reads as sent only beside the address that it went to', async () => {
  const answers: ((isSent: boolean) => void)[] = [];
  const onSend = vi.fn((_email: string) => new Promise<boolean>((resolve) => answers.push(resolve)));
  renderScreen(<EmailReceipt onSend={onSend} />);
  const [address, action] = ['E-Mail des Gastes', 'Beleg senden'];

  fill(address, 'anna@post.example');
  await press(action);
  expect(button(action).disabled).toBe(true);
  fill(address, 'ben@post.example');
  answers[0]?.(true);
  await settle();
  expect(screen.queryByRole('status')).toBeNull();

  await press(action);
  answers[1]?.(true);
  await settle();
  expect(textOf('status')).toBe('Beleg wurde versendet.');
  expect(onSend.mock.calls).toEqual([['anna@post.example'], ['ben@post.example']]);
});
