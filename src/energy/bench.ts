import { ROOT_TYPE_ATM_WIFI_V3 } from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { appStore, type Thunk } from '../app/store';
import { DeviceStatus } from '../device/DeviceStatus';
import type { DeviceReply, Frame } from '../device/family';
import { type DeviceInfoReport, getStrengthByType } from '../device/info';
import type { DeviceReplies } from '../device/replies';
import { ElMeterCmd } from './commands';
import { updateDeviceAtmCalib, updateDeviceElMeterCalib } from './slices';

// The lists of devices that staff test and calibrate: switches stand in that of the breakers.

declare module '../app/records' {
  interface DeviceRecord {
    /** it takes new firmware */
    isUpdating?: boolean;
  }
}

const entryIn = (list: 'atm' | 'elMeter', topic: string): DeviceRecord | undefined =>
  appStore.getState()[list].listDevice.find(({ topicpub }) => topicpub === topic);
export const getDeviceAtmByListDefault = (topic: string) => entryIn('atm', topic);
export const getDeviceElMeterByListDefault = (topic: string) => entryIn('elMeter', topic);

/** Changes an entry in the list in which it stands. A device in a room stands in none. */
const changeEntry =
  (topic: string, changesOf: (entry: DeviceRecord) => Partial<DeviceRecord>): Thunk =>
  (dispatch) => {
    const breaker = getDeviceAtmByListDefault(topic);
    if (breaker) dispatch(updateDeviceAtmCalib({ ...breaker, ...changesOf(breaker) }));
    const meter = getDeviceElMeterByListDefault(topic);
    if (meter) dispatch(updateDeviceElMeterCalib({ ...meter, ...changesOf(meter) }));
  };

const { DEVICE_ONLINE_LAST_VER_ESP: status } = DeviceStatus;
const { DEVICE_SWITCH_TURN_VALUE_ON: ON, DEVICE_SWITCH_TURN_VALUE_OFF: OFF } = DeviceStatus;
const stateOf = (code: number) => (code % 2 === 1 ? ON : OFF);

const infoOf = (report: DeviceInfoReport & Frame) => (entry: DeviceRecord) => {
  const state = Array.isArray(report.ps) ? report.ps[Number(entry.index_in_root) - 1] : undefined;
  return {
    ...(entry.root_type === ROOT_TYPE_ATM_WIFI_V3 && { rtc: report.rtc }),
    ...{ status, streng: report.streng, rssi: report.streng, ssidWifi: report.ssid },
    strength: getStrengthByType(entry, Number(report.streng)),
    ...(typeof state === 'number' && { value: stateOf(state) }),
  };
};

const tell =
  (changes: (frame: Frame) => (entry: DeviceRecord) => Partial<DeviceRecord>) =>
  ({ topic, frame }: DeviceReply) =>
    void appStore.dispatch(changeEntry(topic, changes(frame)));

const info = tell(infoOf);

/** the command that brings new firmware */
const CODE_UPDATE = 129;

/** What all sorts of devices say alike. */
export const benchReplies: DeviceReplies = {
  [ElMeterCmd.CODE_ESP_ONLINE]: info,
  [ElMeterCmd.CODE_GET_ESP_INFO]: info,
  [CODE_UPDATE]: tell(() => () => ({ isUpdating: undefined })),
};
