/*
 * Plays the desktop shell's updater in three steps: check() compares versions, download() starts a
 * simulated transfer that reports through events, and install() stores the new version and reloads
 * the page. Install is refused until a transfer has run to its end.
 */
import type { DesktopUpdater, UpdaterEvent } from '../../../src/core/host/bridge';
import { createListeners } from '../../../src/core/listeners';
import type { DiskFile } from '../disk';
import type { DesktopFaults } from './desktopFaults';

const STEP_PERCENT = 20;
/**
 * Five steps of 20 percent at 150 ms each make a download last about 750 ms.
 */
const STEP_MS = 150;
const BREAKS_OFF_AT_PERCENT = 60;

export function createUpdater(installed: DiskFile<string>, latest: string, faults: DesktopFaults): DesktopUpdater {
  const events = createListeners<[UpdaterEvent]>();
  // Held in the page's memory, so a reload forgets the download.
  let isDownloaded = false;

  async function transfer() {
    for (let percent = STEP_PERCENT; percent <= 100; percent += STEP_PERCENT) {
      await new Promise((resolve) => setTimeout(resolve, STEP_MS));
      // Asked anew at each step, so the fault can be switched on midway. The listeners then hear
      // 20, 40 and an error in place of 60.
      const fault = percent >= BREAKS_OFF_AT_PERCENT && faults.get('updateTransfer');
      if (fault) return events.notify({ type: 'error', message: fault.message });
      events.notify({ type: 'progress', percent });
    }
    isDownloaded = true;
    events.notify({ type: 'downloaded', version: latest });
  }

  return {
    onEvent: events.add,
    async check() {
      const message = faults.refusal('updateCheck');
      if (message !== undefined) return { status: 'error', message };
      return installed.read() === latest ? { status: 'up-to-date' } : { status: 'available', version: latest };
    },
    async download() {
      const message = faults.refusal('updateDownload');
      if (message !== undefined) return { ok: false, message };
      // Not awaited: the answer says that the download has started, and the events tell how it
      // ends.
      void transfer();
      return { ok: true };
    },
    async install() {
      const message = isDownloaded ? faults.refusal('updateInstall') : 'Nothing has been downloaded';
      if (message !== undefined) return { ok: false, message };
      // Written before the reload, because the next start reads the version from this file.
      installed.write(latest);
      location.reload();
      return { ok: true };
    },
  };
}
