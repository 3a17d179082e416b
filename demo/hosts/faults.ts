import { diskFile } from './disk';

export interface Fault {
  message: string;
  /** A call that can answer "not ok" does so, unless it is told to fail outright. */
  rejects?: boolean;
}

export type FaultTable<Step extends string> = Partial<Record<Step, Fault>>;

export type Faults<Step extends string> = ReturnType<typeof createFaults<Step>>;

/** The failures that are switched on in a host. They stay on across reloads. */
export function createFaults<Step extends string>(host: string, atFirstStart: FaultTable<Step> = {}) {
  const file = diskFile(`${host}.faults`, atFirstStart);
  const get = (step: Step): Fault | undefined => file.read()[step];

  return {
    get,
    set: (step: Step, fault?: Fault) => file.write({ ...file.read(), [step]: fault }),

    /** For a call that can only fail outright. */
    throwIfOn(step: Step): void {
      const fault = get(step);
      if (fault) throw new Error(fault.message);
    },

    /** For a call that can answer "not ok": the reason to answer with, if there is one. */
    refusal(step: Step): string | undefined {
      const fault = get(step);
      if (fault?.rejects) throw new Error(fault.message);
      return fault?.message;
    },
  };
}
