import { messageOf } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { bluetooth } from '../platform/bluetooth';
import { isOpenSensor, type Pipe, wayTo } from './protocol';

/** Tells what a link has failed at, by the codes of the page of set-up errors. */
export class LinkError extends Error {
  constructor(
    readonly code: string,
    error: unknown,
  ) {
    super(`${code}: ${messageOf(error)}`);
  }
}
export const failAs = (code: string) => (error: unknown) => {
  throw new LinkError(code, error);
};

/** The codes under which the parts of a service are missed. */
export interface PipeErrors {
  services: string;
  notifications: string;
}

/** ms after which a write counts as failed: the command has to take another road */
const LIMIT = 5000;
const tooLate = () =>
  new Promise<never>((_, fail) =>
    setTimeout(() => fail(new Error('The device does not take the frame')), LIMIT),
  );

const writing = new Map<string, Promise<void>>();

/** Writes one after the other: a peripheral takes no second write before the first has ended. */
export function writeTo(id: string, pipe: Pipe, bytes: Uint8Array): Promise<void> {
  const earlier = writing.get(id) ?? Promise.resolve();
  const write = earlier
    .catch(() => {})
    .then(() => Promise.race([bluetooth.write(id, pipe.service, pipe.write, bytes), tooLate()]));
  writing.set(id, write);
  return write;
}

/** Makes ready for frames. What a link before this one left unwritten is forgotten. */
export async function openPipe(id: string, pipe: Pipe, errors: PipeErrors): Promise<void> {
  writing.delete(id);
  await bluetooth.retrieveServices(id).catch(failAs(errors.services));
  await bluetooth
    .startNotification(id, pipe.service, pipe.notify)
    .catch(failAs(errors.notifications));
}

const LONGEST = 255;
/** Lets frames pass in one piece where the peripheral can do that. */
export const askForLongFrames = (id: string): Promise<void> =>
  bluetooth.requestMTU(id, LONGEST).catch(() => {});

/** Writes a frame to a linked device, in its own way and under its own key. */
export async function writeFrame(device: DeviceRecord, peripheralId: string, text: string) {
  const { pipe, cipher } = wayTo(device);
  const bytes = cipher.seal(text);
  // Sensors forget between two frames how long a frame may be.
  if (isOpenSensor(device)) await askForLongFrames(peripheralId);
  await writeTo(peripheralId, pipe, bytes);
}

export const disconnectBluetooth = (id: string): Promise<void> =>
  bluetooth.disconnect(id).catch(() => {});
