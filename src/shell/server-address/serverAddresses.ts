import {
  clearPayUrl,
  clearSyncUrl,
  hasSyncUrl,
  resolveApiUrl,
  resolvePayUrl,
  resolveSyncUrl,
  setApiUrl,
  setPayUrl,
  setSyncUrl,
} from '../../core/device/endpoints';
import { reloadPage } from '../../core/host/host';

export interface ServerAddresses {
  api: string;
  pay: string;
  sync: string;
}

export const readServerAddresses = (): ServerAddresses => ({
  api: resolveApiUrl(),
  pay: resolvePayUrl() ?? '',
  sync: hasSyncUrl() ? resolveSyncUrl() : '',
});

/** A blank API address changes nothing; a blank pay or sync address is worked out automatically again. */
export function saveServerAddresses({ api, pay, sync }: ServerAddresses): void {
  if (api.trim()) setApiUrl(api);
  if (pay.trim()) setPayUrl(pay);
  else clearPayUrl();
  if (sync.trim()) setSyncUrl(sync);
  else clearSyncUrl();
  reloadPage();
}
