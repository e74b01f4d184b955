import type { DeviceRecord, Id } from '../app/records';

/** Commands of a whole room that wait for their turn, by the id of their device. */
const waiting = new Map<Id, ReturnType<typeof setTimeout>>();

/** Drops the command that still waits for this device, because the user has now decided otherwise. */
export function dropWaitingCommand({ id }: Pick<DeviceRecord, 'id'>) {
  clearTimeout(waiting.get(id));
  waiting.delete(id);
}

/** Runs a command after `delay` ms, unless the device is sent another one before. */
export function commandLater(device: Pick<DeviceRecord, 'id'>, delay: number, command: () => void) {
  dropWaitingCommand(device);
  const run = () => {
    waiting.delete(device.id);
    command();
  };
  waiting.set(device.id, setTimeout(run, delay));
}
