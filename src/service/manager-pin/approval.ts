// The terminal never decides who needs a manager: it tries without one and asks when the server refuses.

import { ApiError } from '../../core/api/errors';

/** The heading of the PIN pad and the line below it. */
export interface PinPrompt {
  title?: string;
  reason?: string;
}

/** Starts a server call; the PIN is absent on the first attempt. */
export type ApprovableCall<T> = (managerPin?: string) => Promise<T>;

export interface ManagerApproval {
  /** Ends without a PIN when the pad is cancelled or replaced, or when the screen closes. */
  ask(prompt?: PinPrompt): Promise<string | undefined>;
  /** Without a PIN it fails with the server's refusal. */
  run<T>(call: ApprovableCall<T>, prompt?: PinPrompt): Promise<T>;
  /** Without a PIN it ends with nothing. */
  runOp<T>(operation: PinPrompt & { call: ApprovableCall<T> }): Promise<T | undefined>;
}

const asksForManager = (failure: unknown) =>
  failure instanceof ApiError && (failure.status === 401 || failure.status === 403);

export function createManagerApproval(ask: ManagerApproval['ask']): ManagerApproval {
  async function attempt<T, U>(call: ApprovableCall<T>, prompt: PinPrompt, withoutPin: (refusal: unknown) => U) {
    try {
      return await call();
    } catch (failure) {
      if (!asksForManager(failure)) throw failure;
      const pin = await ask(prompt);
      return pin ? call(pin) : withoutPin(failure);
    }
  }

  return {
    ask,
    run: (call, prompt = {}) =>
      attempt(call, prompt, (refusal) => {
        throw refusal;
      }),
    runOp: ({ call, ...prompt }) => attempt(call, prompt, () => undefined),
  };
}
