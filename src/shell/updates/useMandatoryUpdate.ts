import { useEffect, useState } from 'react';
import { isBrowserMode } from '../../core/host/host';
import { load } from '../../core/polling';
import { checkForUpdate } from './checkForUpdate';
import type { UpdateCheckResult } from './versions';

/** The update without which this terminal may not go on, if the one check at start finds any. */
export function useMandatoryUpdate(): UpdateCheckResult | undefined {
  const [result, setResult] = useState<UpdateCheckResult>();

  useEffect(() => {
    if (isBrowserMode()) return;
    return load({ read: checkForUpdate, onValue: (found) => found.mandatory && setResult(found) });
  }, []);

  return result;
}
