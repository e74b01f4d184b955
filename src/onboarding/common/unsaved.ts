import { KEY_UNSAVED_DEVICES } from '../../app/constants/storageKeys';
import { currentHouse, currentUser } from '../../app/session';
import { getLocalStorage, setLocalStorage } from '../../app/storage';
import type { Registration, TopicsOfNew } from '../../device/registrars';
import type { DeviceTopicInfo } from './topics';

/** for whom a device is saved: one may sign out, or turn to another house, before that */
export const whose = () => `${currentUser()?.id} ${currentHouse()?.id}`;

interface Unsaved extends TopicsOfNew {
  owner: string;
  isRestoreDevice?: boolean;
  registration?: Registration;
}

let kept: readonly Unsaved[] = [];
const keep = (devices: readonly Unsaved[]) => {
  kept = devices;
  setLocalStorage(KEY_UNSAVED_DEVICES, devices).catch(() => {});
};
const without = (rootId: string) => kept.filter((device) => device.rootId !== rootId);

/**
 * A device that has taken its settings asks for them no more, and only this phone knows its topics until the
 * server has them: they are noted, and outlive the app.
 */
export function noteUnsaved(
  { rootId, topicSub, topicPub, isRestoreDevice }: DeviceTopicInfo,
  owner: string,
  registration?: Registration,
) {
  const isKept = (device: Unsaved) =>
    device.topicSub === topicSub && device.registration === registration;
  if (!kept.some(isKept))
    keep([
      ...without(rootId),
      { ...{ rootId, topicSub, topicPub, isRestoreDevice }, owner, registration },
    ]);
}

/** The server has it, or wants none of it. */
export function settleUnsaved(rootId: string) {
  const others = without(rootId);
  if (others.length < kept.length) keep(others);
}

/** Devices of this person in this house. */
export const unsavedDevices = () => kept.filter(({ owner }) => owner === whose());

export async function restoreUnsaved() {
  const stored = await getLocalStorage<Unsaved[]>(KEY_UNSAVED_DEVICES);
  if (Array.isArray(stored)) kept = stored;
}
