import type { UpdaterEvent } from '../../core/host/bridge';
import type { UpdateCheckResult } from './versions';

export type UpdateState =
  | { phase: 'idle' | 'checking' | 'upToDate' | 'installing' }
  | { phase: 'available'; result: UpdateCheckResult }
  | { phase: 'downloading'; version: string; percent: number }
  | { phase: 'downloaded'; version: string }
  /** Without a message nobody knows the reason. */
  | { phase: 'error'; message?: string };

export type UpdatePhase = UpdateState['phase'];

/** The updater also works on its own: its events count only while the card is waiting for them. */
const PHASES_FOLLOWING_UPDATER: UpdatePhase[] = ['checking', 'downloading', 'downloaded'];

export function afterUpdaterEvent(state: UpdateState, event: UpdaterEvent): UpdateState {
  if (!PHASES_FOLLOWING_UPDATER.includes(state.phase)) return state;
  switch (event.type) {
    case 'progress':
      return state.phase === 'downloading' ? { ...state, percent: event.percent ?? state.percent } : state;
    case 'downloaded':
      return { phase: 'downloaded', version: event.version ?? '' };
    case 'error':
      return { phase: 'error', message: event.message };
    default:
      return state;
  }
}
