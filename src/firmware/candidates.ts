import { NOTIFY_DEVICE_UPDATE, NOTIFY_SENSOR_UPDATE } from '../app/constants/notices';
import type { DeviceRecord } from '../app/records';
import { updateListBannerNotify } from '../app/slices/notices';
import { appStore, type Effect } from '../app/store';
import { askForState } from '../device/askForState';
import { checkOnline } from '../device/DeviceStatus';
import { isDeviceLan } from '../device/lan/gateway';
import { getDeviceListByRootID } from '../device/lookup';
import { getFwByType, stairSensorImage } from './catalogue';

// What the home screen tells of newer firmware.

/** The live records of the listed devices, one each. */
const recordsOf = (listed: readonly DeviceRecord[]) =>
  listed.flatMap(({ root_id }) => getDeviceListByRootID(root_id).slice(0, 1));

/** Those of the devices with newer firmware that can be updated now. */
export const getListDeviceOnlineCanUpdate = (listed: readonly DeviceRecord[]): DeviceRecord[] =>
  recordsOf(listed).filter(checkOnline);

const isConnected = () => !!appStore.getState().socket.socket?.isConnected();

/** root ids of offline devices that were asked which firmware they run: once is enough */
const asked = new Set<string>();

/** Who is offline may have got new firmware while nobody looked. */
function askOffline(listed: readonly DeviceRecord[]) {
  if (!isConnected()) return;
  const silent = recordsOf(listed).filter(
    (device) =>
      !checkOnline(device) && !isDeviceLan(device.root_type) && !asked.has(device.root_id),
  );
  for (const { root_id } of silent) asked.add(root_id);
  askForState(silent);
}

/** Tells how many there are, also when there are none any more. */
function publish(type: string, value: number) {
  const known = appStore.getState().setting.bannerNotify.find((item) => item.type === type);
  if ((known?.value ?? 0) !== value) appStore.dispatch(updateListBannerNotify({ type, value }));
}

const listedNow = () => appStore.getState().update.listDeviceCanUpdate;
const countDevices = () =>
  publish(NOTIFY_DEVICE_UPDATE, getListDeviceOnlineCanUpdate(listedNow()).length);

/** ms in which devices answer, or come online after the start */
const SETTLE = 8000;
let recount: ReturnType<typeof setTimeout> | undefined;
/** Devices come and go. */
function countAgain() {
  if (listedNow().length === 0) return;
  recount ??= setTimeout(() => {
    recount = undefined;
    askOffline(listedNow());
    countDevices();
  }, SETTLE);
}

/** a linked sensor that is one, among all that switches tell of */
const STAIR_SENSOR = 2;
/** Stair sensors speak to nobody but their switches, which know what they run. */
function tellOfSensors() {
  const newest = Number(getFwByType(stairSensorImage())?.versionCode);
  const old = appStore
    .getState()
    .link.listSensorDevice.filter(({ t, v }) => Number(t) === STAIR_SENSOR && Number(v) < newest);
  publish(NOTIFY_SENSOR_UPDATE, new Set(old.map(({ id }) => id)).size);
}

export const noticeEffects: Record<string, Effect> = {
  SET_DEVICE_LIST_CAN_UPDATE: () => {
    countDevices();
    countAgain();
  },
  UPDATE_DEVICE: countAgain,
  UPDATE_DEVICES: countAgain,
  SET_FIRM_LIST: tellOfSensors,
  SET_LIST_SENSOR_DEVICE: tellOfSensors,
  RESET_LIST_SENSOR_DEVICE: tellOfSensors,
  // The server's notices have taken the place of all others.
  SET_BANNER_AND_NOTIFY: () => {
    countDevices();
    tellOfSensors();
  },
};

export const forgetCandidates = () => {
  asked.clear();
  clearTimeout(recount);
  recount = undefined;
};
