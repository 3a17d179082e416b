const BEEP_STARTS_S = [0, 0.22];
const BEEP_HZ = 880;
/** An exponential ramp can neither leave nor reach 0. */
const SILENT = 0.0001;
const LOUD = 0.3;

const UNLOCKING_EVENTS = ['pointerdown', 'keydown'];

function beep(audio: AudioContext, start: number): void {
  const oscillator = audio.createOscillator();
  const volume = audio.createGain();
  oscillator.type = 'sine';
  oscillator.frequency.value = BEEP_HZ;
  volume.gain.setValueAtTime(SILENT, start);
  volume.gain.exponentialRampToValueAtTime(LOUD, start + 0.01);
  volume.gain.exponentialRampToValueAtTime(SILENT, start + 0.15);
  oscillator.connect(volume);
  volume.connect(audio.destination);
  oscillator.start(start);
  oscillator.stop(start + 0.16);
}

/** Where there is no audio, or it fails, the flash alone tells of a ticket. */
async function silently(work: () => unknown): Promise<void> {
  try {
    await work();
  } catch {
    // Nothing that a cook could do about it.
  }
}

export function createSpeaker() {
  let audio: AudioContext | undefined;

  const unlock = () =>
    silently(() => {
      audio ??= new AudioContext();
      return audio.state === 'suspended' && audio.resume();
    });

  /** Browsers let a page sound only after a touch or a key. Returns its own stop. */
  function switchOn(): () => void {
    for (const event of UNLOCKING_EVENTS) window.addEventListener(event, unlock);
    return () => {
      for (const event of UNLOCKING_EVENTS) window.removeEventListener(event, unlock);
      void silently(() => audio?.close());
      audio = undefined;
    };
  }

  const playNewTicketTone = () =>
    void silently(() => {
      if (audio?.state !== 'running') return;
      const { currentTime } = audio;
      for (const delay of BEEP_STARTS_S) beep(audio, currentTime + delay);
    });

  return { switchOn, playNewTicketTone };
}
