import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { getAllDeviceByRoom, topicsHeardBy } from './lookup';
import { subscribeTopics, unsubscribeTopics } from './mqtt/send';
import { addTopicSub, clearTopicSub } from './slices/room';

/** Listens to what is said about the devices, and remembers on which topics. */
export function subscribeDevices(devices: readonly DeviceRecord[]) {
  const topics = [...new Set(devices.flatMap(topicsHeardBy))];
  subscribeTopics(topics);
  const known = appStore.getState().room.listArrayTopicDeviceSub;
  const added = topics.filter((topic) => !known[topic]);
  if (added.length > 0) appStore.dispatch(addTopicSub(added));
}

/** The same for all devices of the house. */
export const subscribeTopicDeviceLocal = () =>
  subscribeDevices(getAllDeviceByRoom(appStore.getState().room.room));

export function unSubscribeAllTopicDevices() {
  unsubscribeTopics(Object.keys(appStore.getState().room.listArrayTopicDeviceSub));
  appStore.dispatch(clearTopicSub());
}
