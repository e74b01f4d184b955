import { KEY_DOOR_TOPICS } from '../app/constants/storageKeys';
import {
  TOPIC_NOTIFICATION_ALL,
  TOPIC_NOTIFICATION_GROUP,
  TOPIC_NOTIFICATION_USER,
  TOPIC_NOTIFICATION_USER_ID,
} from '../app/constants/topics';
import { convertTopicTopicFirebase } from '../app/helpers/bytes';
import { checkValidateEmail, equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, RoomRecord, SavedAccount, UserRecord } from '../app/records';
import { getLocalStorage, setLocalStorage } from '../app/storage';
import { appStore } from '../app/store';
import { FunctionCustom } from '../device/FunctionCustom';
import { isOf } from '../device/kinds';
import { getAllDeviceByRoom } from '../device/lookup';
import { push } from '../platform/push';

// The server sends notices to topics: to all users, to blocks of 200 and of 500 users, and to the users of a
// device. Those of single users are older; phones only leave them.

const GROUPS = [200, 500];

export const createTopicNotifyGroup = (id: Id, size: number) =>
  TOPIC_NOTIFICATION_GROUP(`${size}_${Math.floor(Number(id) / size)}`);

const groupTopics = (id: Id) => GROUPS.map((size) => createTopicNotifyGroup(id, size));

const subscribe = (topic: string) => push.subscribe(topic).catch(() => {});
const unsubscribe = (topic: string) => push.unsubscribe(topic).catch(() => {});

export function subscribeTopicNotify({ id, phone }: UserRecord) {
  unsubscribe(phone ? TOPIC_NOTIFICATION_USER(phone) : TOPIC_NOTIFICATION_USER_ID(id));
  for (const topic of [TOPIC_NOTIFICATION_ALL, ...groupTopics(id)]) subscribe(topic);
}

const isCloudCamera = isOf('cloudCamera');

function topicOf({ root_type, topicpub, data_extra }: DeviceRecord): string | undefined {
  if (FunctionCustom.isTypeTTSlock(root_type) || FunctionCustom.isTypeDoor(root_type))
    return topicpub && convertTopicTopicFirebase(topicpub);
  if (!isCloudCamera(root_type) || !data_extra) return undefined;
  return data_extra.camera_info?.uuid as string | undefined;
}

/** The topics on which the user's devices notify him. */
function getListTopicFirebaseUnsubTopic(): string[] {
  const topics = getAllDeviceByRoom(appStore.getState().room.room).map(topicOf);
  return [...new Set(topics.filter((topic) => !!topic))] as string[];
}

const left = new Set<string>();

/** Of his devices only doors still have topics of their own. Earlier versions of the app have joined the others. */
export function leaveOldDeviceTopics(rooms: readonly RoomRecord[]) {
  for (const device of getAllDeviceByRoom(rooms)) {
    const topic = FunctionCustom.isTypeDoor(device.root_type) ? undefined : topicOf(device);
    if (!topic || left.has(topic)) continue;
    left.add(topic);
    unsubscribe(topic);
  }
}

/**
 * Who watches a door hears of it also while the app is closed. That ends with his right to it: of each house that
 * was loaded the phone knows which doors it is told of.
 */
export async function followDoors(rooms: readonly RoomRecord[]) {
  const { house, allHouse } = appStore.getState().house;
  if (!house) return;
  const doors = getAllDeviceByRoom(rooms)
    .filter(({ root_type }) => FunctionCustom.isTypeDoor(root_type))
    .map(topicOf)
    .filter((topic) => !!topic) as string[];
  const known = (await getLocalStorage<Record<string, string[]>>(KEY_DOOR_TOPICS)) ?? {};
  const isOther = (id: string) =>
    !equalVal(id, house.id) && !!allHouse?.some((one) => equalVal(one.id, id));
  const others = Object.entries(known).filter(([id]) => isOther(id));
  const before = Object.entries(known).filter(([id]) => !isOther(id));
  for (const topic of before.flatMap(([, topics]) => topics))
    if (!doors.includes(topic)) unsubscribe(topic);
  for (const topic of doors) subscribe(topic);
  await setLocalStorage(KEY_DOOR_TOPICS, { ...Object.fromEntries(others), [house.id]: doors });
}

/** Leaves every topic of the user; called while his devices are still known. */
export const leaveTopics = ({ id, phone }: UserRecord) =>
  Promise.all(
    [
      TOPIC_NOTIFICATION_ALL,
      ...(phone ? [TOPIC_NOTIFICATION_USER(phone)] : []),
      ...groupTopics(id),
      TOPIC_NOTIFICATION_USER_ID(id),
      ...getListTopicFirebaseUnsubTopic(),
    ].map(unsubscribe),
  );

/** Leaves the topics of those who signed in here before the current user. */
export function leaveTopicsOfOthers(accounts: readonly SavedAccount[], user: UserRecord | null) {
  for (const { phone, id } of accounts) {
    if (id && checkValidateEmail(phone)) {
      if (!equalVal(id, user?.id)) unsubscribe(TOPIC_NOTIFICATION_USER_ID(id));
    } else if (phone !== user?.phone) unsubscribe(TOPIC_NOTIFICATION_USER(phone));
  }
}
