import type { DeviceRecord } from '../app/records';
import { doubtConnection } from './mqtt/doubt';

/** ms within which a device answers, or else counts as offline */
export const SILENCE = 3000;

/** per root id, the timer of a device that has been told something and has not answered yet */
const awaited = new Map<string, ReturnType<typeof setTimeout>>();

/** Waits for the device's next word, whatever it is. */
export function awaitWord({ root_id }: DeviceRecord, onSilence: () => void) {
  if (awaited.has(root_id)) return;
  awaited.set(
    root_id,
    setTimeout(() => {
      awaited.delete(root_id);
      doubtConnection();
      onSilence();
    }, SILENCE),
  );
}

export function hasSpoken({ root_id }: DeviceRecord) {
  clearTimeout(awaited.get(root_id));
  awaited.delete(root_id);
}
