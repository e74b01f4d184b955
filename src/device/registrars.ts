import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { addDeviceRoot } from './requests';

/** A device that was set up, and the topics that it has been told. */
export interface TopicsOfNew {
  rootId: string;
  topicSub: string;
  topicPub: string;
}

/**
 * Registers a new device, and gives the records that are left for the person to name; or tells the server what has
 * changed with one that the house knows. It runs again after a failure, also when the app was closed meanwhile: `notes`
 * are all that it can count on.
 */
export type Registrar = (device: TopicsOfNew, notes: never) => Promise<DeviceRecord[]>;

/** How the server is told of a device, where that takes more than its topics. It is kept until that is done. */
export interface Registration {
  /** the name of the registrar */
  by: string;
  notes: object;
}

const registrars: Record<string, Registrar> = {};
export const installRegistrars = (added: Record<string, Registrar>) =>
  void Object.assign(registrars, added);

async function addWithTopics({ rootId, topicSub, topicPub }: TopicsOfNew) {
  const user = currentUser();
  return user ? (await addDeviceRoot(user, rootId, topicSub, topicPub)).data : [];
}

export const registerNew = (
  device: TopicsOfNew,
  { by = '', notes = {} }: Partial<Registration> = {},
) => (registrars[by] ?? addWithTopics)(device, notes as never);

// by reply topic
const added = new Map<string, DeviceRecord[]>();

/** Registers a device, and then notes the rest: a second attempt may have only that to do. */
export async function addAndNote(
  device: TopicsOfNew,
  note: (first: DeviceRecord) => Promise<unknown>,
  add: (device: TopicsOfNew) => Promise<DeviceRecord[]> = addWithTopics,
): Promise<DeviceRecord[]> {
  const { topicPub } = device;
  const records = added.get(topicPub) ?? (await add(device));
  added.set(topicPub, records);
  if (records[0]) await note(records[0]);
  added.delete(topicPub);
  return records;
}
