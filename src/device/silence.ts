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
      settle(root_id);
    }, SILENCE),
  );
}

export function hasSpoken({ root_id }: DeviceRecord) {
  clearTimeout(awaited.get(root_id));
  awaited.delete(root_id);
  settle(root_id);
}

/** per root id, the channels that somebody has just commanded */
const commanded = new Map<string, Set<string>>();
const listeners = new Set<() => void>();
const tellListeners = () => {
  for (const listener of listeners) listener();
};

function settle(rootId: string) {
  if (commanded.delete(rootId)) tellListeners();
}
/** For whom another device has answered. */
export const endCommanded = ({ root_id }: DeviceRecord) => settle(root_id);

/** Somebody has commanded the channel: until the device speaks, or is silent for too long, it shows that. */
export function showCommanded({ id, root_id }: DeviceRecord) {
  commanded.set(root_id, (commanded.get(root_id) ?? new Set()).add(id));
  tellListeners();
}
/** The same over Bluetooth, where the link itself tells whether the device is there. */
export function showCommandedNearby(device: DeviceRecord) {
  showCommanded(device);
  setTimeout(() => settle(device.root_id), SILENCE);
}
export const isCommanded = ({ id, root_id }: DeviceRecord) => !!commanded.get(root_id)?.has(id);

/** Calls back whenever a command begins or ends to wait for its device. */
export function onCommanded(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
