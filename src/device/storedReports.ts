import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric, RoomRecord } from '../app/records';
import { RequestClient } from '../app/server/RequestClient';
import { ApiUrlTable } from '../app/server/urls';
import { appStore } from '../app/store';
import { changeDataExtra } from './dataExtra';
import { extraOf } from './extraOf';
import { FunctionCustom } from './FunctionCustom';
import { type DeviceReply, type Frame, familyOf } from './family';
import { SmokeCmd, StairSensorCmd } from './frames/SensorCmd';
import { kindOf } from './kinds';
import { isDeviceLan } from './lan/gateway';
import { getAllDeviceByRoom, getDeviceById } from './lookup';
import { gatewayRoad } from './roads';
import { updateDevice } from './slices/room';

// Sensors sleep most of the time and answer no question. The server keeps what they reported last.

/** Lets the reader of the device's replies take a report, as if the device had just sent it. */
function replay(device: DeviceRecord, frame: Frame) {
  const { topicpub: topic } = device;
  const reply: DeviceReply = {
    device,
    devices: [device],
    frame,
    road: 'mqtt',
    topic,
    isStored: true,
  };
  try {
    if (isDeviceLan(device.root_type)) gatewayRoad()?.onReply(reply);
    else familyOf(device.root_type)?.onReply?.(reply);
  } catch {
    // A report that its reader cannot take stops no other.
  }
}

/**
 * Keeps on the server what a sensor has told that answers no question: the next start shows it again. All
 * phones of the house hear the sensor, so only what is new is sent.
 */
export function keepReport(device: DeviceRecord, told: Frame) {
  const known = extraOf(device).content ?? {};
  const news = Object.fromEntries(
    Object.entries(told).filter(
      ([key, value]) => value !== undefined && !equalVal(known[key], value),
    ),
  );
  if (Object.keys(news).length === 0) return;
  changeDataExtra(device, (extra) => {
    extra.content = { ...extra.content, ...news };
  }).catch(() => {
    // Its next report is kept, or that to another phone.
  });
}

export function getDataSensorWithoutHS(rooms: readonly RoomRecord[]) {
  for (const device of getAllDeviceByRoom(rooms))
    if (FunctionCustom.isTypeSensorWithOutHS(device.root_type) && extraOf(device).noHS)
      replay(device, {
        ...extraOf(device).content,
        [ROOT_TYPE_GATEWAY]: SmokeCmd.GET_INFO_SMOKE_SENSOR,
      });
}

export function getDataStairSensor(rooms: readonly RoomRecord[]) {
  for (const device of getAllDeviceByRoom(rooms))
    if (FunctionCustom.isTypeStairSensor(device.root_type))
      replay(device, {
        ...extraOf(device).content,
        [device.root_type]: StairSensorCmd.KEY_GET_STAIR_SENSOR_INFO,
      });
}

interface SensorReport {
  device_id: string;
  /** 1 while the server hears the sensor */
  state: Numeric;
  version?: Numeric;
  mac?: string;
  /** JSON text */
  value: string;
}

/** Shows whether the server hears a sensor, and what it has measured. */
function showReport({ device_id, state, version, mac, value }: SensorReport) {
  const device = getDeviceById(device_id);
  let frame: Frame;
  try {
    frame = JSON.parse(value);
  } catch {
    // It has not reported yet.
    return;
  }
  if (!device) return;
  const status = Number.parseInt(String(state), 10);
  appStore.dispatch(updateDevice(Object.assign(device, { status, version, mac })));
  replay(getDeviceById(device_id) ?? device, frame);
}

const isWifiSensor = ({ root_type: kind }: DeviceRecord) => !!kindOf(kind)?.sleeps;

/** Reads the reports of Wi-Fi sensors that have come with the house. */
export function getDataSensor(rooms: readonly RoomRecord[]) {
  for (const { id, state = 0, value = '', version, mac } of getAllDeviceByRoom(rooms).filter(
    isWifiSensor,
  ))
    showReport({ device_id: id, state, value, version, mac });
}

/** Asks the server what it has heard of Wi-Fi sensors last. */
export async function askServerOfSensors(sensors: readonly DeviceRecord[]) {
  try {
    const { data } = await RequestClient.asUser<SensorReport[]>(ApiUrlTable.getMultiDeviceInfo(), {
      device_ids: JSON.stringify(sensors.map(({ id }) => id)),
    });
    data.forEach(showReport);
  } catch {
    // They keep what is known of them.
  }
}
