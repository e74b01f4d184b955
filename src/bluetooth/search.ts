import { bluetooth } from '../platform/bluetooth';
import type { Peripheral } from '../platform/bluetooth/types';

const running = new Set<Search>();

/**
 * A look at what is near. All searches share the phone's one scan: each hears everything, and none ends
 * early because another has found what it wants.
 */
export class Search {
  private endsAt = 0;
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
    this.endsAt = Date.now() + seconds * 1000;
    this.timer = setTimeout(() => {
      this.stop();
      this.onTimeOver();
    }, seconds * 1000);
    const longest = Math.max(...[...running].map((search) => search.endsAt));
    try {
      // Anew for all of them: what a scan has reported once it does not report again.
      await bluetooth.scan({ seconds: Math.ceil((longest - Date.now()) / 1000) });
    } catch (error) {
      this.stop();
      throw error;
    }
  }

  stop() {
    clearTimeout(this.timer);
    if (running.delete(this) && running.size === 0) bluetooth.stopScan().catch(() => {});
  }
}

export const peripheralFound = (peripheral: Peripheral) => {
  for (const search of [...running]) search.onFound(peripheral);
};
