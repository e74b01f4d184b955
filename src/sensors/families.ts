import { ROOT_TYPE_THS_WIFI } from '../app/constants/kinds';
import { KEY_SENSOR_FISRT_SCREEN } from '../app/constants/routes';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { HistoryRow } from '../components/devices/HistoryRow';
import { AddressRow, BatteryRow } from '../components/devices/SensorRows';
import { dayOrNight } from '../components/tiles/tileParts';
import {
  type DeviceFamily,
  type DeviceInfoPage,
  type DeviceTile,
  none,
  type SettingRow,
} from '../device/family';
import { SmokeCmd } from '../device/frames/SensorCmd';
import { motionSensorScenes, stairSensorScenes } from '../device/motionScenes';
import { isSwitchTurnOn } from '../device/state';
import { askServerOfSensors } from '../device/storedReports';
import type { DeviceTrial } from '../device/trial';
import { antiTheftAlarms } from './antiTheft/family';
import { doorSensorRows } from './door/settings';
import * as kinds from './kinds';
import { motionRows } from './motion/rows';
import { StairSensorSection } from './motion/StairSensorSection';
import { pumps } from './pump/family';
import {
  HandlerResponseVornHumiAction,
  HandlerResponseWifiHumiAction,
  handlerResponsePv41,
  handlerResponseSmokeSensor,
  handlerResponseVornMosSensor,
  handlerResponseVornOcSensor,
} from './replies';
import { rfFamilies } from './rf/families';
import * as scenes from './scenes';
import { loneSmokeRows, smokeRows } from './smoke/rows';
import { isAlone } from './smoke/settings';
import { DoorSensorTime } from './staff/DoorSensorTime';
import { danger } from './tiles';

const { dispatch } = appStore;

const doorTile: DeviceTile = {
  isOn: isSwitchTurnOn,
  statusText: (device) => translate(isSwitchTurnOn(device) ? 'ocsSensor.open' : 'ocsSensor.close'),
};

const doorInfo: DeviceInfoPage = { sections: (device) => [doorSensorRows(device)] };

const doorSensors: DeviceFamily = {
  name: 'doorSensors',
  scenes: scenes.doorSensorScenes,
  kinds: kinds.doorSensors,
  ...none(
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askState',
    'askStates',
    'onLoad',
    'screen',
    'control',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  onReply: ({ device, frame }) => dispatch(handlerResponseVornOcSensor(device, frame)),
  tile: doorTile,
  info: doorInfo,
};

/** They sleep between their reports: the server is asked for the last one. */
const wifiSensor = {
  knows: { value: 'server', version: 'server' },
  onReply: ({ device, frame }) => dispatch(HandlerResponseWifiHumiAction(device, frame)),
  askStates: (devices) => void askServerOfSensors(devices),
} satisfies Partial<DeviceFamily>;

/** What is missing in the test of a door sensor, by its result. */
const testFaults: Record<string, string> = {
  1: 'Lỗi chưa bấm đủ số lần nút nhấn',
  2: 'Lỗi chưa đủ số lần cảm biến đóng mở',
};
const doorSensorTrial: DeviceTrial = {
  fault: ({ calibResult }) =>
    equalVal(calibResult, 0)
      ? undefined
      : (testFaults[String(calibResult)] ?? 'Thiết bị chưa được test'),
  panel: () => DoorSensorTime,
};

const wifiDoorSensors: DeviceFamily = {
  ...wifiSensor,
  name: 'wifiDoorSensors',
  scenes: scenes.wifiDoorSensorScenes,
  kinds: kinds.wifiDoorSensors,
  ...none(
    'remotes',
    'firmware',
    'recover',
    'askState',
    'onLoad',
    'screen',
    'control',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
  ),
  trial: doorSensorTrial,
  tile: doorTile,
  info: doorInfo,
};

const motionTile: DeviceTile = {
  isOn: isSwitchTurnOn,
  statusText: (device) =>
    translate(isSwitchTurnOn(device) ? 'mosSensor.motion' : 'mosSensor.noMotion'),
};

const motionSensors: DeviceFamily = {
  name: 'motionSensors',
  scenes: motionSensorScenes,
  kinds: kinds.motionSensors,
  ...none(
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askState',
    'askStates',
    'onLoad',
    'screen',
    'control',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  onReply: ({ device, frame }) => dispatch(handlerResponseVornMosSensor(device, frame)),
  tile: { ...motionTile, marks: dayOrNight },
  info: { sections: () => [motionRows] },
};

/** Motion sensors on stairs, which tell the devices that they are linked with. */
const stairSensors: DeviceFamily = {
  name: 'stairSensors',
  scenes: stairSensorScenes,
  kinds: kinds.stairSensors,
  ...none(
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askState',
    'askStates',
    'onLoad',
    'screen',
    'control',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  onReply: ({ device, frame }) => {
    dispatch(handlerResponseVornMosSensor(device, frame));
    dispatch(handlerResponsePv41(device, frame));
  },
  info: {
    sections: () => [() => StairSensorSection],
    canShare: () => false,
    canNotifyOffline: false,
  },
  tile: motionTile,
};

/** What a temperature and humidity sensor measures has a screen of its own. */
const climateRows = ({ root_type }: DeviceRecord): SettingRow[] => [
  ...(root_type === ROOT_TYPE_THS_WIFI ? [] : [AddressRow]),
  BatteryRow,
  HistoryRow,
];

const climate = {
  scenes: scenes.climateScenes,
  screen: () => KEY_SENSOR_FISRT_SCREEN,
  tile: { hold: 'asTap' },
  info: { sections: (device) => [climateRows(device)] },
} satisfies Partial<DeviceFamily>;

const climateSensors: DeviceFamily = {
  ...climate,
  name: 'climateSensors',
  kinds: kinds.climateSensors,
  ...none(
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askState',
    'askStates',
    'onLoad',
    'control',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  onReply: ({ device, frame }) => dispatch(HandlerResponseVornHumiAction(device, frame)),
};

const wifiClimateSensors: DeviceFamily = {
  ...climate,
  ...wifiSensor,
  name: 'wifiClimateSensors',
  kinds: kinds.wifiClimateSensors,
  ...none(
    'remotes',
    'firmware',
    'recover',
    'askState',
    'onLoad',
    'control',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
};

const isWarning = (device: DeviceRecord) =>
  equalVal(device.warning, SmokeCmd.JSON_SMOKE_SENSOR_VAL_DANGER);

const smokeSensors: DeviceFamily = {
  name: 'smokeSensors',
  scenes: scenes.smokeSensorScenes,
  kinds: kinds.smokeSensors,
  ...none(
    'bluetooth',
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askState',
    'askStates',
    'onLoad',
    'screen',
    'control',
    'turn',
    'removal',
    'sharing',
    'timers',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
    'trial',
  ),
  onReply: ({ device, frame }) => dispatch(handlerResponseSmokeSensor(device, frame)),
  info: { sections: (device) => [isAlone(device) ? loneSmokeRows : smokeRows] },
  tile: { isAlarm: isWarning, marks: (device) => danger(isWarning(device)) },
};

export const sensorFamilies: DeviceFamily[] = [
  doorSensors,
  wifiDoorSensors,
  motionSensors,
  stairSensors,
  climateSensors,
  wifiClimateSensors,
  smokeSensors,
  antiTheftAlarms,
  pumps,
  ...rfFamilies,
];
