import {
  JSON_KEY_ACTION,
  VERSION_DOOR_SUPPORT_OPEN_EMERGENCY,
  VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS,
  VERSION_SUPPORT_ACTIVITY_WHILE_COLLAPSE,
} from '../app/constants/doors';
import { KEY_CONDITION_DOOR_MESH } from '../app/constants/gatewayScenes';
import * as kind from '../app/constants/kinds';
import { KEY_NAME_DETAIL_DOOR, KEY_NAME_DOOR } from '../app/constants/routes';
import { WIFI_WAYS } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

const door = {
  name: 'deviceTypeNameWithBtn.door',
  picture: devices.rollerDoor,
  frameKey: JSON_KEY_ACTION,
  sort: 'door',
  isInCar: true,
  guarded: KEY_NAME_DOOR,
  notices: { screen: KEY_NAME_DOOR, behind: KEY_NAME_DETAIL_DOOR },
  tellsAddressIn: 'bytes',
} satisfies Partial<KindRow>;
const newDoor = {
  ...door,
  road: 'wifi',
  isFoundById: true,
  report: 'whole',
  turnsBackFrom: VERSION_SUPPORT_ACTIVITY_WHILE_COLLAPSE,
  opensInEmergencyFrom: VERSION_DOOR_SUPPORT_OPEN_EMERGENCY,
  links: { openSensors: VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS, sceneButtons: 12 },
} satisfies Partial<KindRow>;
export const doors: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_DOOR,
    ...door,
    adding: [{ group: 'switches', place: 1, name: 'rollingDoorSwitch', ways: WIFI_WAYS }],
    road: 'wifi',
    firmware: {
      second: kind.ROOT_TYPE_DOOR_BLE,
      newSecond: kind.ROOT_TYPE_DOOR_BLE_2,
      others: [kind.ROOT_TYPE_DOOR_BLE_2],
      isOverBluetooth: true,
    },
    isInCar: false,
  },
  { kind: kind.ROOT_TYPE_DOOR_2, ...door, firmware: { showsSecond: true } },
  {
    kind: kind.ROOT_TYPE_DOOR_3,
    ...door,
    road: 'wifi',
    report: 'whole',
    links: { openSensors: VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS },
    firmware: { second: kind.ROOT_TYPE_DOOR_BLE_3, pace: 1500 },
  },
  {
    kind: kind.ROOT_TYPE_DOOR_4,
    ...door,
    tellsIp: true,
    road: 'wifi',
    report: 'part',
    isWifiOnly: true,
    links: { sceneButtons: 12 },
  },
  {
    kind: kind.ROOT_TYPE_DOOR_5,
    ...door,
    tellsMainBuild: true,
    road: 'wifi',
    isFoundById: true,
    report: 'part',
    links: { openSensors: VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS },
    firmware: { second: kind.ROOT_TYPE_DOOR_BLE_5 },
  },
  {
    kind: kind.ROOT_TYPE_DOOR_6,
    ...door,
    tellsIp: true,
    road: 'wifi',
    report: 'part',
    isWifiOnly: true,
    links: { sceneButtons: 12 },
  },
  {
    kind: kind.ROOT_TYPE_DOOR_7,
    ...newDoor,
    links: { openSensors: VERSION_DOOR_SUPPORT_OPEN_PERCENT_AND_LINK_SMS },
  },
  {
    kind: kind.ROOT_TYPE_DOOR_8,
    ...newDoor,
    tellsIp: true,
  },
  {
    kind: kind.ROOT_TYPE_DOOR_9,
    ...newDoor,
  },
  {
    kind: kind.ROOT_TYPE_DOOR_10,
    ...newDoor,
  },
  {
    kind: kind.ROOT_TYPE_DOOR_12,
    ...newDoor,
    tellsIp: true,
  },
  {
    kind: kind.ROOT_TYPE_VORN_DOOR_1,
    ...door,
    frameKey: kind.ROOT_TYPE_GATEWAY,
    road: 'gateway',
    opensInEmergencyFrom: 0,
    gatewayStates: [KEY_CONDITION_DOOR_MESH],
    advertises: [{ word: /SDOOR/, as: `Mesh_${kind.ROOT_TYPE_VORN_DOOR_1}` }],
    isInCar: false,
  },
];
