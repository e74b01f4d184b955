import type { DeviceRecord } from '../app/records';
import { currentUser } from '../app/session';
import { addDeviceRoot } from './requests';

/** A new device, and the topics that it has been told. */
export interface TopicsOfNew {
  rootId: string;
  topicSub: string;
  topicPub: string;
}

/**
 * Registers a new device, and gives the records that are left for the person to name. It runs again after a
 * failure, also when the app was closed meanwhile: `notes` are all that it can count on.
 */
export type Registrar = (device: TopicsOfNew, notes: never) => Promise<DeviceRecord[]>;

/** How a device is registered for which that takes more than its topics. It is kept until that is done. */
export interface Registration {
  /** the name of the registrar */
  by: string;
  notes: object;
}

const registrars: Record<string, Registrar> = {};
export const installRegistrars = (added: Record<string, Registrar>) =>
  void Object.assign(registrars, added);

const addWithTopics: Registrar = async ({ rootId, topicSub, topicPub }) => {
  const user = currentUser();
  return user ? (await addDeviceRoot(user, rootId, topicSub, topicPub)).data : [];
};

export const registerNew = (
  device: TopicsOfNew,
  { by = '', notes = {} }: Partial<Registration> = {},
) => (registrars[by] ?? addWithTopics)(device, notes as never);

// by topic
const added = new Map<string, DeviceRecord[]>();

/** Registers a device with its topics, and then notes the rest: a second attempt may have only that to do. */
export async function addAndNote(
  device: TopicsOfNew,
  note: (first: DeviceRecord) => Promise<unknown>,
): Promise<DeviceRecord[]> {
  const { topicSub } = device;
  const records = added.get(topicSub) ?? (await addWithTopics(device, {} as never));
  added.set(topicSub, records);
  if (records[0]) await note(records[0]);
  added.delete(topicSub);
  return records;
}
