import { ROOT_TYPE_OCS_WIFI } from '../app/constants/kinds';
import { NEW_VERSION_SUPPORT_NEW_UPDATE } from '../app/constants/sensors';
import { equalVal, isNumeric } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import type { Thunk } from '../app/store';
import { hasRefused } from '../device/ask';
import { checkOnline, DeviceStatus } from '../device/DeviceStatus';

import { extraOf } from '../device/extraOf';
import type { Frame } from '../device/family';
import { firmwareReader } from '../device/firmware';
import { HumiCmd, MosCmd, OcsCmd, SmokeCmd, StairSensorCmd } from '../device/frames/SensorCmd';
import { SwitchCmdNew } from '../device/frames/SwitchCmdNew';
import { hasAnsweredRound, setupDeviceStatusAndVersionToUpdate } from '../device/info';
import { getDeviceById } from '../device/lookup';
import { wifiStrengthFromRssi } from '../device/signal';
import { updateDevice } from '../device/slices/room';
import { keepReport } from '../device/storedReports';

declare module '../app/records' {
  interface DeviceRecord {
    /** what a sensor has seen, as it says it: 1 an open door, a motion */
    valueSensor?: Numeric;
    /** from which light on a motion sensor takes it for day, 1 to 20 */
    pcnLux?: Numeric;
    /** seconds for which it goes on telling of a motion */
    timeDelaySensor?: number;
    /** the reading at which a smoke sensor rings */
    threshold?: Numeric;
    /** the factory's test of a Wi-Fi door sensor: 0 when it has passed */
    calibResult?: Numeric;
  }
}

type Told = Partial<DeviceRecord>;
/** What follows from a frame for the sensor's record; nothing when the frame says nothing about it. */
type Reader = (frame: Frame) => Told;

const { DEVICE_SWITCH_TURN_VALUE_ON: ON, DEVICE_SWITCH_TURN_VALUE_OFF: OFF } = DeviceStatus;
const onOff = (isOn: boolean) => (isOn ? ON : OFF);

/** The build of its Bluetooth part tells which words a mesh device speaks. */
const wordsOf: Reader = ({ blever }) => {
  const build = (blever as { sw?: { build?: unknown } } | undefined)?.sw?.build;
  return Number(build) >= NEW_VERSION_SUPPORT_NEW_UPDATE ? { isNewBleCode: 1 } : {};
};
/** The frames count in ms; some reports leave the time out. */
const delayOf: Reader = ({ time }) =>
  isNumeric(time) ? { timeDelaySensor: Math.floor(Number(time) / 1000) } : {};

const doorOf = ({ value, battery }: Frame): Told => ({
  value: onOff(value === OcsCmd.OCS_OPEN_VALUE),
  valueSensor: value as Numeric,
  battery: battery as Numeric,
});
const motionOf = ({ value, battery, lux, mode }: Frame): Told => ({
  value: onOff(value === MosCmd.MOTION_DETECTION),
  valueSensor: value as Numeric,
  battery: battery as Numeric,
  lux: lux as Numeric,
  mode: mode as Numeric,
});
const climateOf = (frame: Frame): Told => ({
  value: ON,
  temp: frame.temp as Numeric,
  humi: frame.humi as Numeric,
  battery: frame.battery as Numeric,
  ...delayOf(frame),
});

/** By code. */
type Readers = Record<number, Reader>;
const doorReaders: Readers = {
  [OcsCmd.VAL_SENSOR_OCS]: doorOf,
  [OcsCmd.GET_VAL_SENSOR_OCS]: (frame) => ({ ...doorOf(frame), ...wordsOf(frame) }),
};
const motionReaders: Readers = {
  [MosCmd.VAL_SENSOR_MOS]: motionOf,
  [MosCmd.GET_VAL_SENSOR_MOS]: (frame) => ({
    ...motionOf(frame),
    ...wordsOf(frame),
    ...delayOf(frame),
    pcnLux: (frame.pcnLux as Numeric) || 0,
  }),
  [MosCmd.GET_SET_PERCENT_BRIGHTNESS_SENSOR_MOS]: ({ pcnLux }) => ({ pcnLux: pcnLux as Numeric }),
  [MosCmd.SET_DELAY_MOS_SENSOR]: delayOf,
};

/** Changes the record as it is by now, and shows it. */
const change =
  (device: DeviceRecord, apply: (record: DeviceRecord) => void): Thunk =>
  (dispatch) => {
    const record = getDeviceById(device.id) ?? device;
    apply(record);
    dispatch(updateDevice(record));
  };

const readWith =
  (readers: Readers) =>
  (device: DeviceRecord, frame: Frame): Thunk =>
  (dispatch) => {
    const told = readers[Number(frame.gateway)]?.(frame);
    if (!told || hasRefused(frame)) return;
    dispatch(
      change(device, (record) => {
        Object.assign(record, told);
        firmwareReader()?.updateDeviceVersionFromMqtt(record, frame);
      }),
    );
  };

/** Door sensors behind a gateway. */
export const handlerResponseVornOcSensor = readWith(doorReaders);
/** Motion sensors behind a gateway, and what stair sensors see. */
export const handlerResponseVornMosSensor = readWith(motionReaders);

/** Temperature and humidity sensors behind a gateway. */
export const HandlerResponseVornHumiAction =
  (device: DeviceRecord, frame: Frame): Thunk =>
  (dispatch) => {
    const isAnswer = frame.gateway === HumiCmd.GET_VAL_SENSOR_HUMI;
    if (!isAnswer && frame.gateway !== HumiCmd.VAL_SENSOR_HUMI) return;
    dispatch(
      change(device, (record) => {
        Object.assign(record, climateOf(frame), isAnswer && wordsOf(frame));
        setupDeviceStatusAndVersionToUpdate(record, frame);
      }),
    );
  };

/** What a Wi-Fi sensor reports; some reports of doors leave members out. */
interface WifiReport extends Frame {
  state?: Numeric;
  bat_pcn?: Numeric;
  batt_percent?: Numeric;
  temp?: Numeric;
  humi?: Numeric;
  wifi?: string;
  /** dBm */
  rssi?: number;
  ver?: Numeric;
  /** the answers to the factory's test */
  time?: string;
  result?: Numeric;
}

const wifiDoorOf = (known: DeviceRecord, { state, bat_pcn, wifi }: WifiReport): Told => ({
  valueSensor: state,
  battery: bat_pcn ?? known.battery,
  ssid: wifi ?? known.ssid,
});
const testCodes: unknown[] = [OcsCmd.CODE_SEND_CALIB_TIMESTAMP, OcsCmd.CODE_GET_CALIB_TIME];
const wifiClimateOf = ({ temp, humi, batt_percent, wifi }: WifiReport): Told => ({
  temp,
  humi,
  battery: batt_percent,
  ssid: wifi,
});

/**
 * Door, temperature and humidity sensors on Wi-Fi. Whoever hands a report on has set the record's status:
 * the server knows whether it still hears them.
 */
export const HandlerResponseWifiHumiAction = (device: DeviceRecord, report: WifiReport): Thunk =>
  change(device, (record) => {
    hasAnsweredRound(record);
    const isDoor = record.root_type === ROOT_TYPE_OCS_WIFI;
    if (isDoor && testCodes.includes(report[ROOT_TYPE_OCS_WIFI])) {
      record.calibTime = report.time ?? record.calibTime;
      record.calibResult = report.result ?? record.calibResult;
      return;
    }
    Object.assign(record, isDoor ? wifiDoorOf(record, report) : wifiClimateOf(report));
    // A signal that nobody has measured has no bars.
    const { rssi, ver } = report;
    record.streng = rssi;
    record.strength = rssi === undefined ? undefined : wifiStrengthFromRssi(rssi);
    if (!checkOnline(record)) {
      Object.assign(record, { status: DeviceStatus.DEVICE_OFFLINE, value: OFF });
      return;
    }
    record.status = DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP;
    record.value = onOff(!isDoor || equalVal(record.valueSensor, OcsCmd.OCS_OPEN_VALUE));
    if (!ver) return;
    record.version = ver;
    firmwareReader()?.updateDeviceVersionFromMqtt(record, report);
  });

/** The whole information of a smoke sensor. */
const readSmokeInfo = (device: DeviceRecord, frame: Frame): Thunk =>
  change(device, (record) => {
    const { warning, battery, threshold } = frame as Record<string, Numeric | undefined>;
    Object.assign(record, { warning, battery, threshold, value: ON }, wordsOf(frame));
    setupDeviceStatusAndVersionToUpdate(record, frame);
  });

interface SmokeFrame extends Frame {
  battery?: Numeric;
  /** the same, in shorter words */
  bat?: Numeric;
  warning?: Numeric;
  war?: Numeric;
  threshold?: Numeric;
  ver?: Numeric;
  v?: Numeric;
  /** 1 when a threshold was taken */
  r?: unknown;
}

/**
 * Smoke sensors: by themselves, through a gateway, and what switches and doors have heard of those that are
 * linked with them.
 */
export const handlerResponseSmokeSensor =
  (device: DeviceRecord, frame: SmokeFrame): Thunk =>
  (dispatch) => {
    const put = (told: Told) => dispatch(change(device, (record) => Object.assign(record, told)));
    const { battery, bat, warning, war, threshold, ver, v } = frame;
    switch (frame.gateway) {
      case SmokeCmd.GET_INFO_AUTO_SMOKE_SENSOR:
        return put({ warning, battery });
      case SmokeCmd.GET_INFO_SMOKE_SENSOR:
        return dispatch(readSmokeInfo(device, frame));
      case SmokeCmd.GET_INFO_SMOKE_SENSOR_BLUETOOTH: {
        const told = { battery: battery ?? bat ?? device.battery, ver };
        keepReport(device, told);
        return dispatch(readSmokeInfo(device, { ...extraOf(device).content, ...told }));
      }
      case SmokeCmd.SET_THRESHOLD_SENSOR:
        if (frame.r !== 1) return;
        keepReport(device, { threshold });
        return put({ threshold });
      case SwitchCmdNew.KEY_GET_LINK_SENSOR:
        // It has been linked, and has not reported since.
        if (v === 0) return;
        keepReport(device, { ver: v, battery: bat, warning: war || 0 });
        return dispatch(
          change(device, (record) => {
            Object.assign(record, { battery: bat, warning: war || 0 });
            firmwareReader()?.updateDeviceVersionFromMqtt(record, { ver: v });
          }),
        );
      case SwitchCmdNew.KEY_GET_STATE_SMOKE_SENSOR:
        keepReport(device, { warning });
        return put({ warning });
    }
  };

/** Stair sensors, which speak to the devices that they are linked with. Their motions are read above. */
export const handlerResponsePv41 =
  (device: DeviceRecord, frame: Frame): Thunk =>
  (dispatch) => {
    const { bat, battery = bat, v, ver = v } = frame as Record<string, Numeric | undefined>;
    const { KEY_GET_STAIR_SENSOR_INFO: STORED } = StairSensorCmd;
    const code = frame.gateway ?? frame[device.root_type];
    const isInfo =
      code === STORED ||
      code === StairSensorCmd.KEY_GET_STAIR_SENSOR_INFO_BLUETOOTH ||
      code === SwitchCmdNew.KEY_GET_LINK_SENSOR;
    if (!isInfo || (!ver && battery === undefined)) return;
    if (code !== STORED) keepReport(device, { ver, battery });
    dispatch(
      change(device, (record) => {
        record.battery = battery ?? record.battery;
        firmwareReader()?.updateDeviceVersionFromMqtt(record, { ver });
      }),
    );
  };
