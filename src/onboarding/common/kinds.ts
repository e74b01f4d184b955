import * as kind from '../../app/constants/kinds';
import { isIos } from '../../app/helpers/phone';
import { type TextKey, translate } from '../../app/texts/translate';
import {
  AP_CONFIG,
  CAMERA_AP_CONFIG,
  CAMERA_QR_CONFIG,
  CAMERA_SMART_CONFIG,
  HOME_SERVER_CONFIG,
  LAN_CONFIG,
  LINK_CONFIG,
  PQTR_SMART_CONFIG,
  QR_CONFIG,
  RF_CHILD_CONFIG,
  RIVO_LOCK_SMART_CONFIG,
  SIM_CONFIG,
  SMART_CONFIG,
} from './methods';

/** A sort of device in the list of all that can be added. The screen that adds it gets it as `item`. */
export interface ConfigKind {
  id: number;
  name: string;
  /** the ways in which it can be added, the usual one first */
  config: readonly string[];
  /** the kind whose picture it has; there may be several versions of it */
  root_type: string;
}

export interface ConfigGroup {
  id: number;
  group_name: string;
  devices: ConfigKind[];
}

const ap = [AP_CONFIG];
const wifi = [AP_CONFIG, SMART_CONFIG];
const sim = [SIM_CONFIG, QR_CONFIG];
const rf = [RF_CHILD_CONFIG];
const camera = [
  CAMERA_AP_CONFIG,
  CAMERA_SMART_CONFIG,
  LAN_CONFIG,
  ...(isIos ? [CAMERA_QR_CONFIG] : []),
];

type Row = [name: TextKey | { is: string }, config: readonly string[], root_type: string];
/** a name that is the same in every language */
const called = (is: string) => ({ is });

const groups: [name: TextKey | { is: string }, rows: Row[]][] = [
  [
    'config.switches',
    [
      ['rollingDoorSwitch', wifi, kind.ROOT_TYPE_DOOR],
      ['jx01', wifi, kind.ROOT_TYPE_SOCKET_SWITCH],
      ['switchBrenaBasic', wifi, kind.ROOT_TYPE_BRENA_BS],
      ['switchKesti', wifi, kind.ROOT_TYPE_KESTI_SWITCH],
      ['switchKestiRtc', wifi, kind.ROOT_TYPE_KESTI_SWITCH_RTC],
      ['simTarsuSwitch', sim, kind.ROOT_TYPE_SIM_SWITCH],
      ['deviceTypeNameWithBtn.miniSwitch', wifi, kind.ROOT_TYPE_SW_MINI],
      ['wallSwitch', wifi, kind.ROOT_TYPE_WALL_SWITCH],
      ['pumpAntiShockSwitch', wifi, kind.ROOT_TYPE_SWSHOCK],
      ['lampSocketWifi', wifi, kind.ROOT_TYPE_SW_LED],
      [called('Module Input'), wifi, kind.ROOT_TYPE_SWINPUT],
      [called('Aptomat Vumar'), wifi, kind.ROOT_TYPE_ATM_SWITCH],
      ['deviceTypeNameWithBtn.fanWifi', ap, kind.ROOT_TYPE_FAN_WIFI],
      ['deviceTypeNameWithBtn.electricMeter', ap, kind.ROOT_TYPE_ELECTRIC_METER],
      ['deviceTypeNameWithBtn.atmAntiShockInsulation', ap, kind.ROOT_TYPE_ATM_FPH_SWITCH],
      ['deviceTypeNameWithBtn.fanOEM', ap, kind.ROOT_TYPE_FAN_OEM_AC],
      ['deviceTypeNameWithBtn.stairLed2Line', ap, kind.ROOT_TYPE_STAIR_LED_2_LINES],
      ['deviceTypeNameWithBtn.bathroomHeater', ap, kind.ROOT_TYPE_RADA_WC],
      ['deviceTypeName.wifiSocket02', ap, kind.ROOT_TYPE_JX_02],
    ],
  ],
  [
    'centralDevice',
    [
      ['deviceTypeNameWithBtn.gateway', [HOME_SERVER_CONFIG], kind.ROOT_TYPE_GATEWAY],
      ['deviceTypeNameWithBtn.blind', wifi, kind.ROOT_TYPE_BLIND],
      ['deviceTypeNameWithBtn.curtainController', ap, kind.ROOT_TYPE_CURTAIN_CONTROLLER],
      [called('Sovelan gate'), wifi, kind.ROOT_TYPE_GATE],
      [called('IR smart'), wifi, kind.ROOT_TYPE_IR_WIFI],
      [called('RIVOLock'), [RIVO_LOCK_SMART_CONFIG], kind.ROOT_TYPE_SMART_RIVOLOCK],
      ['config.gateMotor4G', sim, kind.ROOT_TYPE_GATE_ZOV],
      ['config.gateMotorWifi', ap, kind.ROOT_TYPE_GATE_ZOV_WIFI],
    ],
  ],
  [
    'RfHubText',
    [
      [called('RF HUB'), ap, kind.ROOT_TYPE_HS_RF],
      ['deviceTypeNameWithBtn.smoke', rf, kind.ROOT_TYPE_RF_SMOKE],
      ['deviceTypeNameWithBtn.sosButton', rf, kind.ROOT_TYPE_RF_SOS_BTN],
      ['deviceTypeNameWithBtn.doorBell', rf, kind.ROOT_TYPE_RF_DOOR_BELL],
      ['deviceTypeNameWithBtn.rfRemote', rf, kind.ROOT_TYPE_RF_REMOTE],
      ['deviceTypeNameWithBtn.rfButton', rf, kind.ROOT_TYPE_RF_BTN_COLLECTION],
    ],
  ],
  [
    'sensorText',
    [
      ['ceilingPresenceSensor2', wifi, kind.ROOT_TYPE_RADA],
      ['ceilingPresenceSensor', wifi, kind.ROOT_TYPE_RADA],
      ['deviceTypeNameWithBtn.antiTheft', wifi, kind.ROOT_TYPE_THIEF],
      ['deviceTypeNameWithBtn.temperature', ap, kind.ROOT_TYPE_THS_WIFI],
      ['deviceTypeNameWithBtn.wifiOcs', ap, kind.ROOT_TYPE_OCS_WIFI],
    ],
  ],
  [
    called('Camera'),
    [
      [called('Camera Vizo out door'), camera, kind.ROOT_TYPE_CAMERA_2V],
      [called('Camera Vizo Mini'), camera, kind.ROOT_TYPE_CAMERA_2V],
      [called('Camera RTSP'), [PQTR_SMART_CONFIG, LINK_CONFIG], kind.ROOT_TYPE_CAMERA],
    ],
  ],
  [
    called('Driver Led'),
    [
      [called('Knob'), ap, kind.ROOT_TYPE_KNOB_DRIVER_LED],
      [called('Driver Led'), ap, kind.ROOT_TYPE_DRIVER_LED],
      [called('Dali Master'), ap, kind.ROOT_TYPE_DALI_MASTER],
    ],
  ],
];

const inWords = (name: TextKey | { is: string }) =>
  typeof name === 'string' ? translate(name) : name.is;

/** All that can be added by hand, in the current language. */
export const listTypeDeviceToConfig = (): ConfigGroup[] =>
  groups.map(([name, rows], group) => ({
    id: group + 1,
    group_name: inWords(name),
    devices: rows.map(([rowName, config, root_type], row) => ({
      id: row + 1,
      name: inWords(rowName),
      config,
      root_type,
    })),
  }));
