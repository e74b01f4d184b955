import {
  beginClockAlarms,
  beginClockLoops,
  heardClockAlarmState,
  heardClockAlarms,
  heardClockLoops,
} from '../alarms/clock';
import type { KeptTimer } from '../alarms/kept';
import { type KeptLoop, loopOfClock } from '../alarms/loops/records';
import { heardQuickTimer } from '../alarms/quick/quickTimers';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { appStore } from '../app/store';
import { setAttributeForListDeviceByDevice } from '../device/changes';
import type { Frame } from '../device/family';
import { DeviceCmd, userNumber } from '../device/frames/DeviceCmd';
import { frameText, whole } from '../device/frames/frame';
import { getDeviceListByTopicPub } from '../device/lookup';
import { updateDevices } from '../device/slices/room';
import type { DeviceClock } from '../device/timers';
import { KestiRtc } from './KestiRtc';

const NEW = 0;
const LIMITED = 1;

const ask = ({ root_type }: DeviceRecord, code: number, members: Frame) =>
  frameText({ u: userNumber(), [root_type]: code, ...members });
const ofChannel = (code: number) => (device: DeviceRecord) =>
  ask(device, code, { channel: whole(device.index_in_root) });

/** How clock switches are told of their timers. */
export const switchClock: DeviceClock = {
  list: KestiRtc.cmdGetListAlarmOffline,
  write: ({ root_type }, { id = NEW, moment, week, code, isActive }) =>
    frameText({
      id,
      [root_type]: KestiRtc.KEY_ADD_ALARM_OFFLINE,
      ...{ action: code, active: isActive ? 1 : 0, u: userNumber() },
      alarm: `${moment}:00 ${JSON.stringify(week)}`,
    }),
  remove: KestiRtc.cmdRemoveAlarmOffline,
  activate: (device, id, isActive) =>
    KestiRtc.cmdSetStateAlarmOffline(device, isActive ? 1 : 0, id),
  quick: {
    ask: ofChannel(KestiRtc.KEY_GET_QUICK_ALARM_OFFLINE),
    write: ({ root_type }, { id = NEW, moment, code }) =>
      frameText({
        ...{ t: 1, alarm: `${moment}:00 []`, action: code, active: 1, id },
        ...{ [root_type]: KestiRtc.KEY_ADD_ALARM_OFFLINE, u: userNumber() },
      }),
  },
  loops: {
    list: ofChannel(KestiRtc.KEY_GET_LIST_TIMER_OFFLINE),
    write: ({ root_type }, { id = NEW, isForever, action, onTime, cycle, window }) =>
      frameText({
        ...{ type: isForever ? 0 : LIMITED, u: userNumber(), active: 1, action },
        ...{ t_ac1: onTime, t_c: cycle, loop: window, id },
        [root_type]: KestiRtc.KEY_ADD_TIMER_OFFLINE,
      }),
    remove: (device, id) => ask(device, KestiRtc.KEY_REMOVE_TIMER_OFFLINE, { id: whole(id) }),
  },
};

declare module '../app/records' {
  interface DeviceRecord {
    /** what its clock shows: see `getTimeDevice` */
    time?: unknown;
  }
}

const clockTold = (device: DeviceRecord, { time }: Frame) =>
  time !== undefined && appStore.dispatch(setAttributeForListDeviceByDevice(device, 'time', time));

const listIn = <T>(value: unknown) => (Array.isArray(value) ? (value as T[]) : []);

type DeviceNetwork = NonNullable<DeviceRecord['listWifiNear']>[number];

/** Any channel of the switch may be the one on screen. */
function showNetworks({ topicpub }: DeviceRecord, listWifiNear: DeviceNetwork[]) {
  const channels = getDeviceListByTopicPub(topicpub);
  for (const channel of channels) channel.listWifiNear = listWifiNear;
  appStore.dispatch(updateDevices(channels));
}

/** What only clock switches tell, by code: their timers, and the networks that they see. */
const readers: Record<number, (device: DeviceRecord, frame: Frame) => void> = {
  [DeviceCmd.CODE_ESP_ONLINE]: clockTold,
  [DeviceCmd.CODE_GET_ESP_INFO]: clockTold,
  [KestiRtc.KEY_GET_LIST_ALARM_OFFLINE]: (device, { alarms }) =>
    heardClockAlarms(
      device,
      listIn<KeptTimer & { alarm: string }>(alarms).map((entry) => ({
        ...entry,
        when: entry.alarm,
      })),
    ),
  [KestiRtc.KEY_CLEAR_LIST_ALARM_OFFLINE]: beginClockAlarms,
  [KestiRtc.KEY_SET_STATE_ALARM_OFFLINE]: (device, { id, active }) =>
    heardClockAlarmState(device, id as Numeric, active as Numeric),
  [KestiRtc.KEY_GET_LIST_TIMER_OFFLINE]: (device, { loops }) =>
    heardClockLoops(
      device,
      listIn<KeptLoop>(loops).flatMap((loop) => loopOfClock(device, loop) ?? []),
    ),
  [KestiRtc.KEY_CLEAR_LIST_TIMER_OFFLINE]: beginClockLoops,
  [KestiRtc.KEY_GET_QUICK_ALARM_OFFLINE]: (device, { channel, quick_alarm, id, action }) =>
    heardQuickTimer(
      getDeviceListByTopicPub(device.topicpub).find(({ index_in_root }) =>
        equalVal(index_in_root, channel as Numeric),
      ),
      { id: id as Numeric, action: Number(action), when: String(quick_alarm ?? '') },
    ),
  [KestiRtc.KEY_CLEAR_LIST_NEAR_WIFI]: (device) => showNetworks(device, []),
  // They come in several parts.
  [KestiRtc.KEY_LIST_NEAR_WIFI]: (device, { wfs }) =>
    showNetworks(device, [...(device.listWifiNear ?? []), ...listIn<DeviceNetwork>(wfs)]),
};

/** Reads what only clock switches say; all else is read as that of any switch. */
export const HandlerResponseKestiRtc = (frame: Frame, device: DeviceRecord) =>
  readers[Number(frame[device.root_type])]?.(device, frame);
