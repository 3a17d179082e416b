import type { Page } from '@playwright/test';

/** A slow terminal. */
export async function throttle(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
}

declare global {
  /** In the page: the time at which the frame that is being made, or else the next one, has been painted. */
  function paintedAt(frame: 'this' | 'next'): Promise<number>;
}

/** Runs in the page, before its own scripts. */
export function installStopwatch(): void {
  globalThis.paintedAt = async (frame) => {
    if (frame === 'next') await new Promise(requestAnimationFrame);
    // A message posted while a frame is being made is delivered right after it.
    const { port1, port2 } = new MessageChannel();
    port2.postMessage(null);
    await new Promise((resolve) => Object.assign(port1, { onmessage: resolve }));
    return performance.now();
  };
}

const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/** Takes turns, so that whatever else the machine does meets both alike, and prints the medians. */
export async function compare(
  what: string,
  { rounds, target }: { rounds: number; target: number },
  sides: Record<string, (round: number) => Promise<number>>,
): Promise<void> {
  const runs = Object.entries(sides).map(([name, measure]) => ({ name, measure, times: [] as number[] }));
  for (let round = 0; round < rounds; round++) {
    for (const { measure, times } of runs) times.push(await measure(round));
  }
  const [ours = 0, yardstick = 0] = runs.map(({ times }) => median(times));
  const figures = runs.map(({ name, times }) => `${name} ${median(times).toFixed(1)} ms`.padEnd(24));
  console.log(`\n${what.padEnd(14)}${figures.join('')}${(ours / yardstick).toFixed(2)}× (target ${target})`);
}
