// Code and texts that the first screen does not need are fetched after it.

import { create } from 'zustand';
import { randomChars } from './ids';
import { wait } from './polling';
import { messageOf } from './values';

const RETRY_MS = 2000;

interface Arrival<T> {
  /** Absent until it has arrived. */
  value?: T;
  hasFailed: boolean;
}

export interface LatePiece<T> {
  /** Never fails: a piece that could not be fetched is fetched again until it is there. */
  load(): Promise<T>;
  useArrival(): Arrival<T>;
}

/**
 * An import that is really tried again after a failure: browsers remember a failed import by its address, and name
 * that address nowhere but in the failure. The piece may import only what the first load holds.
 */
export function refetchable<T>(importPiece: () => Promise<T>): () => Promise<T> {
  let attempt = importPiece;
  return () =>
    attempt().catch((failure) => {
      const url = /dynamically imported module: ([^?]+)/.exec(messageOf(failure))?.[1];
      const freshUrl = `${url}?again=${randomChars()}`;
      if (url) attempt = () => import(/* @vite-ignore */ freshUrl);
      throw failure;
    });
}

export function latePiece<T>(importPiece: () => Promise<T>): LatePiece<T> {
  const attempt = refetchable(importPiece);
  const useArrival = create<Arrival<T>>(() => ({ hasFailed: false }));
  let loading: Promise<T> | undefined;

  async function fetchPiece(): Promise<T> {
    for (;;) {
      try {
        const value = await attempt();
        useArrival.setState({ value, hasFailed: false });
        return value;
      } catch (failure) {
        console.error('[start] A piece of the terminal could not be loaded.', failure);
        useArrival.setState({ hasFailed: true });
        await wait(RETRY_MS);
      }
    }
  }

  return { load: () => (loading ??= fetchPiece()), useArrival };
}
