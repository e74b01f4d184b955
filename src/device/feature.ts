import { CalibReducer } from './changes/calib';
import { restoreRooms, roomEffects, roomReducer } from './changes/room';
import { openDeviceLink } from './control/link';
import { connectionEffects } from './house/connected';
import { noteLoadedHouse } from './house/loaded';
import { clearDevices, reloadAfterFailure } from './house/loading';
import { getDeviceState, resetStateRounds } from './house/polling';
import {
  checkShareEnd,
  clearRemovedDevices,
  reloadIfListed,
  showRemovedDevices,
} from './house/removedDevices';
import type { DeviceManifest } from './manifest';
import { getMqttServer, restoreServers } from './mqtt/brokers';
import { socketReducer } from './mqtt/slices';
import { CalibRfChildReducer, hsrfReducer } from './radio/slices';
import { forgetCommands } from './reach/commands';
import { cancelRequests } from './reach/request';
import { unsubscribeTopics } from './reach/send';
import { getTopicUserInfo } from './records/topics';
import { afterRemoval } from './setup/afterRemoval';
import { afterSetup } from './setup/complete';
import {
  pollDevicesBehind,
  reconnectDevices,
  reconnectDevicesBehind,
  repliesItself,
} from './setup/reconnect';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

export const device = {
  slices: {
    room: roomReducer,
    socket: socketReducer,
    hsrf: hsrfReducer,
    calibRfChild: CalibRfChildReducer,
    calib: CalibReducer,
  },
  effects: { ...roomEffects, ...connectionEffects },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  restore: async () => void (await Promise.all([restoreServers(), restoreRooms()])),
  onLink: openDeviceLink,
  onHouseChange: () => {
    resetStateRounds();
    clearRemovedDevices();
  },
  jobs: [afterSetup, afterRemoval, reconnectDevices],
  afterSetup: (device) => ({
    connection: reconnectDevicesBehind,
    ...(repliesItself(device) && { states: pollDevicesBehind }),
  }),
  onDeviceRefused: reloadIfListed,
  onDeviceOutdated: reloadAfterFailure,
  onShareEnd: checkShareEnd,
  onHomeRefresh: () => getDeviceState(true),
  onHouseLoad() {
    noteLoadedHouse();
    showRemovedDevices();
  },
  onSignOut: (user) => {
    clearRemovedDevices();
    forgetCommands();
    cancelRequests();
    if (user) unsubscribeTopics([getTopicUserInfo(user.id)]);
    return clearDevices();
  },
  onStartReply: ({ dataMqtt }) => getMqttServer(dataMqtt),
} satisfies DeviceManifest;
