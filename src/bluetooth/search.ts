import { bluetooth } from '../platform/bluetooth';
import type { Peripheral } from '../platform/bluetooth/types';

/** seconds; longer than any search, so that one that begins meanwhile mostly needs no scan of its own */
const SCAN = 30;

const running = new Set<Search>();
let scanEndsAt = 0;

/** Android gives no results to an app that begins more than five scans in half a minute. */
async function keepScanning(until: number) {
  if (until <= scanEndsAt) return;
  scanEndsAt = Date.now() + SCAN * 1000;
  await bluetooth.scan(SCAN);
}

/**
 * A look at what is near. All searches share the phone's one scan: each hears everything, and none ends
 * early because another has found what it wants.
 */
export class Search {
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    readonly onFound: (peripheral: Peripheral) => void,
    private onTimeOver: () => void = () => {},
  ) {}

  get isRunning(): boolean {
    return running.has(this);
  }

  /** Fails when the phone cannot look. */
  async start(seconds: number): Promise<void> {
    clearTimeout(this.timer);
    running.add(this);
    this.timer = setTimeout(() => {
      this.stop();
      this.onTimeOver();
    }, seconds * 1000);
    try {
      await keepScanning(Date.now() + seconds * 1000);
    } catch (error) {
      this.stop();
      throw error;
    }
  }

  stop() {
    clearTimeout(this.timer);
    if (running.delete(this) && running.size === 0) {
      scanLost();
      bluetooth.stopScan().catch(() => {});
    }
  }
}

/** The phone's Bluetooth was switched off. */
export const scanLost = () => {
  scanEndsAt = 0;
};

export const peripheralFound = (peripheral: Peripheral) => {
  for (const search of [...running]) search.onFound(peripheral);
};
