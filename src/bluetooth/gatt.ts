import { equalVal } from '../app/helpers/values';
import { bluetooth } from '../platform/bluetooth';
import type { Peripheral } from '../platform/bluetooth/types';
import { getLocalNameByPeripheral } from './adverts';
import { type Pipe, SERVICE_CONTROL } from './protocol';

const writing = new Map<string, Promise<void>>();

/** Writes one after the other: a peripheral takes no second write before the first has ended. */
export function writeTo(id: string, pipe: Pipe, bytes: Uint8Array): Promise<void> {
  const earlier = writing.get(id) ?? Promise.resolve();
  const write = earlier
    .catch(() => {})
    .then(() => bluetooth.write(id, pipe.service, pipe.write, bytes));
  writing.set(id, write);
  return write;
}

/**
 * Makes ready for frames: what a link before this one left unwritten is forgotten. `onServices` tells a
 * peripheral without the service from one that cannot notify.
 */
export async function openPipe(id: string, pipe: Pipe, onServices = () => {}): Promise<void> {
  writing.delete(id);
  await bluetooth.retrieveServices(id);
  onServices();
  await bluetooth.startNotification(id, pipe.service, pipe.notify);
}

const LONGEST = 255;
/** Lets frames pass in one piece where the peripheral can do that. */
export const askForLongFrames = (id: string): Promise<void> =>
  bluetooth.requestMTU(id, LONGEST).catch(() => {});

export const disconnectBluetooth = (id: string): Promise<void> =>
  bluetooth.disconnect(id).catch(() => {});

/** Tells whether a peripheral of this name has a link for commands. */
export async function checkBluetoothConnectWithLocalName(
  rootId: string,
  onAnswer: (answer: { state: boolean; peripheral: Peripheral | null }) => void,
): Promise<void> {
  try {
    const linked = await bluetooth.connected(SERVICE_CONTROL);
    const peripheral =
      linked.find((one) => equalVal(getLocalNameByPeripheral(one), rootId)) ?? null;
    onAnswer({ state: peripheral !== null, peripheral });
  } catch {
    // The phone does not say: nobody is told anything.
  }
}
