import { CONNECT_SWITCH_BLIND_V2 } from '../app/constants/collections';
import * as kind from '../app/constants/kinds';
import { KEY_NAME_DETAIL_DOOR, KEY_NAME_GATE, KEY_NAME_GATE_ZOV } from '../app/constants/routes';
import { AP_CONFIG, SIM_WAYS, WIFI_WAYS } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

const blind = {
  name: 'deviceTypeNameWithBtn.blind',
  picture: devices.blind,
  sort: 'blind',
  road: 'wifi',
} satisfies Partial<KindRow>;
export const blinds: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_BLIND,
    ...blind,
    adding: [{ group: 'hubs', place: 2, name: 'deviceTypeNameWithBtn.blind', ways: WIFI_WAYS }],
  },
  { kind: kind.ROOT_TYPE_BLIND_V2, ...blind, links: { keptAs: CONNECT_SWITCH_BLIND_V2 } },
  {
    kind: kind.ROOT_TYPE_BLIND_V3,
    isTested: true,
    trialPlace: 25,
    ...blind,
    links: { sceneButtons: 210411, keptAs: CONNECT_SWITCH_BLIND_V2 },
  },
  {
    kind: kind.ROOT_TYPE_CURTAIN_CONTROLLER,
    isTested: true,
    trialPlace: 26,
    ...blind,
    name: 'deviceTypeNameWithBtn.curtainController',
    picture: devices.curtain,
    newName: 'newName.curtain',
    adding: [
      {
        group: 'hubs',
        place: 3,
        name: 'deviceTypeNameWithBtn.curtainController',
        ways: [AP_CONFIG],
      },
    ],
    links: { sceneButtons: 210411, keptAs: CONNECT_SWITCH_BLIND_V2 },
  },
];

const gate = {
  name: 'deviceTypeNameWithBtn.gate',
  picture: devices.slidingGate,
  sort: 'gate',
  isInCar: true,
  guarded: KEY_NAME_GATE,
} satisfies Partial<KindRow>;
const slidingGate = {
  ...gate,
  road: 'wifi',
  notices: { screen: KEY_NAME_GATE, behind: KEY_NAME_DETAIL_DOOR },
  tellsAddressIn: 'text',
  links: { isMoved: true },
} satisfies Partial<KindRow>;
export const buttonGates: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_GATE,
    ...slidingGate,
    adding: [{ group: 'hubs', place: 4, name: { is: 'Sovelan gate' }, ways: WIFI_WAYS }],
    firmware: { second: kind.ROOT_TYPE_GATE_BLE },
  },
  {
    kind: kind.ROOT_TYPE_GATE_V2,
    ...slidingGate,
    isFoundById: true,
    report: 'part',
    firmware: { second: kind.ROOT_TYPE_GATE_BLE_v2, showsSecond: false },
  },
  {
    kind: kind.ROOT_TYPE_WS_GATE,
    isTested: true,
    trialPlace: 29,
    ...slidingGate,
    links: { isMoved: true, gates: true },
    picture: devices.gate,
    isFoundById: true,
    report: 'part',
    firmware: { second: kind.ROOT_TYPE_GATE_BLE_v2, showsSecond: false },
  },
  {
    kind: kind.ROOT_TYPE_GATE_KELTA,
    isTested: true,
    ...gate,
    frameKey: kind.ROOT_TYPE_GATE,
    picture: devices.barrier,
    isInCar: false,
  },
];

const wingGate = {
  name: 'deviceTypeNameWithBtn.gateMotor',
  picture: devices.gate,
  sort: 'wingGate',
  isInCar: true,
  isFoundById: true,
  guarded: KEY_NAME_GATE_ZOV,
  firmware: { second: kind.ROOT_TYPE_GATE_ZOV_STM },
} satisfies Partial<KindRow>;
export const routerGates: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_GATE_ZOV,
    isTested: true,
    ...wingGate,
    adding: [{ group: 'hubs', place: 7, name: 'config.gateMotor4G', ways: SIM_WAYS }],
    road: 'sim',
  },
  {
    kind: kind.ROOT_TYPE_GATE_ZOV_WIFI,
    isTested: true,
    ...wingGate,
    adding: [{ group: 'hubs', place: 8, name: 'config.gateMotorWifi', ways: [AP_CONFIG] }],
  },
];
