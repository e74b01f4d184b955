import {
  KEY_CONDITION_LAN_DARK_LIGHT,
  KEY_CONDITION_LAN_MOTION,
  KEY_CONDITION_LAN_OPEN_CLOSE,
  KEY_CONDITION_LAN_SMOKE,
} from '../app/constants/gatewayScenes';
import * as kind from '../app/constants/kinds';
import { AP_CONFIG, RF_CHILD_CONFIG, WIFI_WAYS } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

const doorSensor = {
  name: 'deviceTypeNameWithBtn.wifiOcs',
  picture: devices.doorSensor,
  sort: 'doorSensor',
  road: 'gateway',
  gatewayStates: [KEY_CONDITION_LAN_OPEN_CLOSE],
} satisfies Partial<KindRow>;
export const doorSensors: readonly KindRow[] = [
  { kind: kind.ROOT_TYPE_VORN_OCS, ...doorSensor, firmware: { isViaDfu: true } },
  {
    kind: kind.ROOT_TYPE_VORN_OCS_v2,
    ...doorSensor,
    advertises: [{ word: /VORNOCS/i }],
    firmware: { isOnBattery: true, isViaDfu: true },
  },
];

export const wifiDoorSensors: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_OCS_WIFI,
    isTested: true,
    trialPlace: 27,
    name: 'deviceTypeNameWithBtn.wifiOcs',
    picture: devices.doorSensor,
    adding: [
      { group: 'sensors', place: 5, name: 'deviceTypeNameWithBtn.wifiOcs', ways: [AP_CONFIG] },
    ],
    sort: 'doorSensor',
    sleeps: true,
    road: 'wifi',
  },
];

const motionSensor = {
  name: 'deviceTypeNameWithBtn.motion',
  picture: devices.motionSensor,
  sort: 'motionSensor',
  road: 'gateway',
  gatewayStates: [KEY_CONDITION_LAN_MOTION, KEY_CONDITION_LAN_DARK_LIGHT],
} satisfies Partial<KindRow>;
export const motionSensors: readonly KindRow[] = [
  { kind: kind.ROOT_TYPE_VORN_MOS, ...motionSensor, firmware: { isViaDfu: true } },
  {
    kind: kind.ROOT_TYPE_VORN_MOS_V2,
    ...motionSensor,
    advertises: [{ word: /VORNmos/i }],
    firmware: { isOnBattery: true, isViaDfu: true },
  },
];

export const stairSensors: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_STAIR_SENSOR,
    name: 'deviceTypeNameWithBtn.stairSensor',
    picture: devices.stairSensor,
    sort: 'stairSensor',
    needsNoReset: true,
    gatewayStates: [KEY_CONDITION_LAN_MOTION],
    advertises: [{ word: /STAIR_SENSOR/, as: kind.ROOT_TYPE_STAIR_SENSOR }],
    road: 'gateway',
    firmware: {
      otherImage: kind.ROOT_TYPE_STAIR_SWITCH_MOTION_SENSOR_LINK,
      isOnBattery: true,
      isViaDfu: true,
      isOverBluetooth: true,
    },
  },
];

export const climateSensors: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_VORN_THS,
    advertises: [{ word: /VORNths/i }],
    name: 'deviceTypeNameWithBtn.temperature',
    picture: devices.climateSensor,
    sort: 'climateSensor',
    road: 'gateway',
    firmware: { isOnBattery: true, isViaDfu: true },
  },
];

export const wifiClimateSensors: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_THS_WIFI,
    trialPlace: 24,
    name: 'deviceTypeNameWithBtn.temperature',
    picture: devices.climateSensor,
    adding: [
      { group: 'sensors', place: 4, name: 'deviceTypeNameWithBtn.temperature', ways: [AP_CONFIG] },
    ],
    sort: 'climateSensor',
    sleeps: true,
    road: 'wifi',
  },
];

const smokeSensor = {
  name: 'deviceTypeNameWithBtn.smoke',
  picture: devices.smokeSensor,
  sort: 'smokeSensor',
  road: 'gateway',
  gatewayStates: [KEY_CONDITION_LAN_SMOKE],
  warns: true,
} satisfies Partial<KindRow>;
export const smokeSensors: readonly KindRow[] = [
  { kind: kind.ROOT_TYPE_VORN_SMS, ...smokeSensor, firmware: { isViaDfu: true } },
  {
    kind: kind.ROOT_TYPE_VORN_SMS_V2,
    ...smokeSensor,
    advertises: [{ word: /SMSV2/, as: `Mesh_${kind.ROOT_TYPE_VORN_SMS_V2}` }, { word: /VORNsms/i }],
    worksAlone: true,
    firmware: { isOnBattery: true, isViaDfu: true },
  },
];

export const antiTheftAlarms: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_THIEF,
    trialPlace: 20,
    goesBack: true,
    name: 'deviceTypeNameWithBtn.antiTheft',
    picture: devices.siren,
    newName: 'newName.antiTheft',
    adding: [
      { group: 'sensors', place: 3, name: 'deviceTypeNameWithBtn.antiTheft', ways: WIFI_WAYS },
    ],
    sort: 'antiTheft',
    road: 'wifi',
    isSwitch: true,
    canTurn: true,
    warns: true,
    firmware: { pace: 500 },
  },
];

export const pumps: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_BUOY,
    trialPlace: 21,
    pressesFrom: 0,
    name: 'deviceTypeNameWithBtn.pump',
    picture: devices.waterLevel,
    hasChosenIcons: true,
    sort: 'pump',
    road: 'wifi',
    isSwitch: true,
    looksLikeSwitch: true,
    canTurn: true,
    firmware: { pace: 500 },
  },
];

export const rfHubs: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_HS_RF,
    isTested: true,
    trialPlace: 30,
    name: 'deviceTypeNameWithBtn.rfHub',
    picture: devices.rfHub,
    adding: [{ group: 'radio', place: 1, name: { is: 'RF HUB' }, ways: [AP_CONFIG] }],
    isSpokesman: true,
    sort: 'radioHub',
    road: 'wifi',
    firmware: { pace: 500 },
  },
];

const radioDevice = {
  frameKey: kind.ROOT_TYPE_HS_RF,
  sort: 'radioDevice',
  firmware: { isApart: true },
} satisfies Partial<KindRow>;
export const rfChildren: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_RF_SMOKE,
    ...radioDevice,
    sort: 'radioSmokeSensor',
    radio: { id: 1, name: 'deviceTypeName.smoke' },
    needsNoReset: true,
    name: 'deviceTypeNameWithBtn.smoke',
    picture: devices.smokeSensor,
    adding: [
      { group: 'radio', place: 2, name: 'deviceTypeNameWithBtn.smoke', ways: [RF_CHILD_CONFIG] },
    ],
    warns: true,
  },
  {
    kind: kind.ROOT_TYPE_RF_SOS_BTN,
    ...radioDevice,
    sort: 'sosButton',
    radio: { id: 2, name: 'RFcenter.sosButton', sounds: true },
    name: 'deviceTypeNameWithBtn.sosButton',
    picture: devices.sosButton,
    adding: [
      {
        group: 'radio',
        place: 3,
        name: 'deviceTypeNameWithBtn.sosButton',
        ways: [RF_CHILD_CONFIG],
      },
    ],
    warns: true,
  },
  {
    kind: kind.ROOT_TYPE_RF_DOOR,
    ...radioDevice,
    radio: { id: 3, name: 'RFcenter.doorSensor', sounds: true, hint: 'textConfigChildDevice3' },
    name: 'deviceTypeNameWithBtn.wifiOcs',
    picture: devices.doorSensor,
  },
  {
    kind: kind.ROOT_TYPE_RF_MOTION,
    ...radioDevice,
    radio: { id: 4, name: 'RFcenter.RFmotion', sounds: true, hint: 'textConfigChildDevice2' },
    name: 'deviceTypeNameWithBtn.motion',
    picture: devices.motionSensor,
  },
  {
    kind: kind.ROOT_TYPE_RF_DOOR_BELL,
    ...radioDevice,
    sort: 'radioDoorBell',
    radio: { id: 5, name: 'RFcenter.doorBell', sounds: true },
    name: 'deviceTypeNameWithBtn.doorBell',
    picture: devices.doorBell,
    adding: [
      { group: 'radio', place: 4, name: 'deviceTypeNameWithBtn.doorBell', ways: [RF_CHILD_CONFIG] },
    ],
  },
  {
    kind: kind.ROOT_TYPE_RF_BTN_COLLECTION,
    ...radioDevice,
    sort: 'radioSceneButton',
    radio: { id: 6, name: 'RFcenter.collectionButton' },
    keys: 3,
    name: 'deviceTypeNameWithBtn.rfButton',
    picture: devices.sceneButtons,
    adding: [
      { group: 'radio', place: 6, name: 'deviceTypeNameWithBtn.rfButton', ways: [RF_CHILD_CONFIG] },
    ],
  },
  {
    kind: kind.ROOT_TYPE_RF_REMOTE,
    ...radioDevice,
    radio: { id: 7, name: 'RFcenter.remote', sounds: true },
    keys: 3,
    name: 'deviceTypeNameWithBtn.rfRemote',
    picture: devices.rfRemote,
    adding: [
      { group: 'radio', place: 5, name: 'deviceTypeNameWithBtn.rfRemote', ways: [RF_CHILD_CONFIG] },
    ],
  },
];
