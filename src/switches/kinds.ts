import { KEY_COLLECTION_LEAKAGE } from '../app/constants/gatewayScenes';
import * as kind from '../app/constants/kinds';
import { AP_CONFIG, SIM_WAYS, WIFI_WAYS } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

/** a switch, which has nothing to show but whether it is on */
const relay = { isSwitch: true, looksLikeSwitch: true, canTurn: true } satisfies Partial<KindRow>;

/** what the wall switches of the third version can be linked with, and others of their time */
const linksOfThird = {
  meters: true,
  stairSensors: true,
  nearSensors: 220101,
  openSensors: 230401,
  doorAlarms: 230601,
  sceneButtons: 230401,
  radars: 240901,
};

const wallSwitch = {
  pressesFrom: 0,
  ...relay,
  name: 'deviceTypeNameWithBtn.wifiWallSwitch',
  picture: devices.twoKeySwitch,
  hasChosenIcons: true,
  road: 'wifi',
  isInCar: true,
  links: { meters: true },
} satisfies Partial<KindRow>;
export const wallSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_WALL_SWITCH,
    ...wallSwitch,
    firmware: { takesAddressFrom: 2007 },
    pressesFrom: 2008,
    picture: devices.touchSwitch,
    adding: [{ group: 'switches', place: 8, name: 'wallSwitch', ways: WIFI_WAYS }],
    isAnnounced: true,
  },
  {
    kind: kind.ROOT_TYPE_WALL_SWITCH_V2,
    trialPlace: 8,
    ...wallSwitch,
    picture: devices.touchSwitch,
    isAnnounced: true,
    links: { switches: true, meters: true, nearSensors: 220101 },
  },
  {
    kind: kind.ROOT_TYPE_WALL_SWITCH_V3,
    trialPlace: 9,
    ...wallSwitch,
    picture: devices.touchSwitch,
    isAnnounced: true,
    isChecked: true,
    links: { ...linksOfThird, switches: true, lamps: true, offline: true },
  },
  { kind: kind.ROOT_TYPE_WALL_SWITCH_BRENA, trialPlace: 1, ...wallSwitch },
  {
    kind: kind.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
    trialPlace: 12,
    ...wallSwitch,
    isAnnounced: true,
    isChecked: true,
    links: { ...linksOfThird, switches: true, offline: true },
  },
  {
    kind: kind.ROOT_TYPE_BRENA_BS,
    trialPlace: 4,
    ...wallSwitch,
    adding: [{ group: 'switches', place: 3, name: 'switchBrenaBasic', ways: WIFI_WAYS }],
    sort: 'basicSwitch',
    links: { switches: true, meters: true, listsAll: true },
    firmware: { image: `${kind.ROOT_TYPE_BRENA_BS}_low`, pace: 500 },
  },
  {
    kind: kind.ROOT_TYPE_BRENA_BS_V2,
    trialPlace: 7,
    ...wallSwitch,
    sort: 'basicSwitch',
    links: {
      switches: true,
      meters: true,
      stairSensors: true,
      nearSensors: 220101,
      listsAll: true,
    },
    firmware: { pace: 500 },
  },
  {
    kind: kind.ROOT_TYPE_PEMU_SWITCH,
    ...wallSwitch,
    pressesFrom: undefined,
    picture: devices.touchSwitch,
  },
  {
    kind: kind.ROOT_TYPE_KESTI_SWITCH,
    ...wallSwitch,
    firmware: { takesAddressFrom: 2007 },
    pressesFrom: 2008,
    picture: devices.rockerSwitch,
    adding: [{ group: 'switches', place: 4, name: 'switchKesti', ways: WIFI_WAYS }],
    isAnnounced: true,
    links: { meters: true, nearSensors: 230101 },
  },
  {
    kind: kind.ROOT_TYPE_KESTI_SWITCH_V2,
    trialPlace: 2,
    ...wallSwitch,
    picture: devices.rockerSwitch,
    isAnnounced: true,
    links: { meters: true, nearSensors: 230101 },
  },
  {
    kind: kind.ROOT_TYPE_KESTI_SWITCH_V3,
    trialPlace: 3,
    ...wallSwitch,
    picture: devices.rockerSwitch,
    isAnnounced: true,
    isChecked: true,
    links: linksOfThird,
  },
  {
    kind: kind.ROOT_TYPE_SW_MINI,
    ...wallSwitch,
    name: 'deviceTypeNameWithBtn.miniSwitch',
    picture: devices.module,
    adding: [
      { group: 'switches', place: 7, name: 'deviceTypeNameWithBtn.miniSwitch', ways: WIFI_WAYS },
    ],
    links: { meters: true, nearSensors: 230101 },
    firmware: { image: `${kind.ROOT_TYPE_SW_MINI}_low` },
  },
  {
    kind: kind.ROOT_TYPE_SW_MINI_V2,
    ...wallSwitch,
    name: 'deviceTypeNameWithBtn.miniSwitch',
    picture: devices.module,
    isChecked: true,
    links: { ...linksOfThird, switches: true, listsAll: true },
  },
  {
    kind: kind.ROOT_TYPE_SOCKET_SWITCH,
    ...wallSwitch,
    pressesFrom: 201010,
    name: 'deviceTypeNameWithBtn.socket',
    picture: devices.socket,
    newName: 'newName.socket',
    adding: [{ group: 'switches', place: 2, name: 'jx01', ways: WIFI_WAYS }],
    firmware: { image: `${kind.ROOT_TYPE_SOCKET_SWITCH}_low`, pace: 500 },
  },
  {
    kind: kind.ROOT_TYPE_SOCKET_SWITCH_V2,
    ...wallSwitch,
    pressesFrom: 201010,
    name: 'deviceTypeNameWithBtn.socket',
    picture: devices.socket,
    newName: 'newName.socket',
    isChecked: true,
    links: linksOfThird,
    firmware: { pace: 500 },
  },
  {
    kind: kind.ROOT_TYPE_JX_02,
    ...wallSwitch,
    pressesFrom: 201010,
    name: 'deviceTypeNameWithBtn.socket',
    picture: devices.socket,
    newName: 'newName.socket',
    adding: [
      { group: 'switches', place: 19, name: 'deviceTypeName.wifiSocket02', ways: [AP_CONFIG] },
    ],
    links: { meters: true, nearSensors: 230101 },
    firmware: { pace: 500 },
  },
  {
    kind: kind.ROOT_TYPE_SWITCH_WSM,
    trialPlace: 10,
    ...wallSwitch,
    name: 'deviceTypeNameWithBtn.sovelanMechanicalSwitch',
    picture: devices.meshSwitch,
    looksLikeSwitch: false,
    isAnnounced: true,
  },
  {
    kind: kind.ROOT_TYPE_SW_LED,
    trialPlace: 5,
    ...wallSwitch,
    name: 'deviceTypeNameWithBtn.ledSwitch',
    picture: devices.ledSwitch,
    newName: 'newName.lamp',
    adding: [{ group: 'switches', place: 10, name: 'lampSocketWifi', ways: WIFI_WAYS }],
    sort: 'lampSocket',
    firmware: { image: `${kind.ROOT_TYPE_SW_LED}_low`, pace: 500 },
  },
  {
    kind: kind.ROOT_TYPE_SW_LED_V2,
    trialPlace: 6,
    ...wallSwitch,
    name: 'deviceTypeNameWithBtn.ledSwitch',
    picture: devices.ledSwitch,
    newName: 'newName.lamp',
    sort: 'lampSocket',
    links: {
      switches: true,
      meters: true,
      stairSensors: true,
      nearSensors: 220101,
      listsAll: true,
    },
    firmware: { pace: 500 },
  },
];

const shockSwitch = {
  pressesFrom: 0,
  ...relay,
  name: 'deviceTypeNameWithBtn.swShock',
  picture: devices.shockSwitch,
  hasChosenIcons: true,
  newName: 'newName.shock',
  sort: 'shockSwitch',
  road: 'wifi',
  isInCar: true,
  isAnnounced: true,
  links: { meters: true },
} satisfies Partial<KindRow>;
export const shockSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_SWSHOCK,
    trialPlace: 13,
    ...shockSwitch,
    adding: [{ group: 'switches', place: 9, name: 'pumpAntiShockSwitch', ways: WIFI_WAYS }],
  },
  {
    kind: kind.ROOT_TYPE_SWSHOCK_V2,
    trialPlace: 14,
    ...shockSwitch,
    isChecked: true,
    links: {
      meters: true,
      stairSensors: true,
      nearSensors: 220101,
      openSensors: 230401,
      sceneButtons: 230401,
    },
  },
  { kind: kind.ROOT_TYPE_SWSHOCK_ZOV, trialPlace: 15, ...shockSwitch },
  {
    kind: kind.ROOT_TYPE_SWSHOCK_V2_ZOV,
    trialPlace: 16,
    ...shockSwitch,
    isChecked: true,
    links: { meters: true, stairSensors: true, nearSensors: 220101, openSensors: 230401 },
  },
];

const inputModule = {
  pressesFrom: 0,
  ...relay,
  name: 'deviceTypeNameWithBtn.switchInput',
  picture: devices.inputModule,
  newName: 'newName.input',
  sort: 'inputModule',
  road: 'wifi',
  isInCar: true,
} satisfies Partial<KindRow>;
export const switchInputs: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_SWINPUT,
    ...inputModule,
    adding: [{ group: 'switches', place: 11, name: { is: 'Module Input' }, ways: WIFI_WAYS }],
    links: { meters: true },
    firmware: { image: `${kind.ROOT_TYPE_SWINPUT}_low` },
  },
  {
    kind: kind.ROOT_TYPE_SWINPUT_V2,
    ...inputModule,
    links: {
      switches: true,
      meters: true,
      stairSensors: true,
      nearSensors: 220101,
      listsAll: true,
    },
  },
];

export const clockSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_KESTI_SWITCH_RTC,
    trialPlace: 23,
    pressesFrom: 0,
    ...relay,
    name: 'deviceTypeNameWithBtn.clockSwitch',
    picture: devices.clockSwitch,
    hasChosenIcons: true,
    adding: [{ group: 'switches', place: 5, name: 'switchKestiRtc', ways: WIFI_WAYS }],
    sort: 'clockSwitch',
    road: 'wifi',
    isInCar: true,
    isFoundById: true,
    hasClock: true,
    links: { meters: true },
  },
];

const gatewaySwitch = {
  name: 'deviceTypeNameWithBtn.lanWallSwitch',
  picture: devices.meshSwitch,
  hasChosenIcons: true,
  road: 'gateway',
  isSwitch: true,
  canTurn: true,
  links: { meters: true, nearSensors: 0 },
} satisfies Partial<KindRow>;
export const gatewaySwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_VORN_WSWITCH,
    ...gatewaySwitch,
    isUsualMesh: true,
    looksLikeSwitch: true,
    links: { meters: true, offline: true, stairSensors: true, nearSensors: 0, sceneButtons: 200 },
    firmware: { image: kind.ROOT_TYPE_VORN_WSWITCH_v2, isByPhone: true },
  },
  {
    kind: kind.ROOT_TYPE_VORN_WSWITCH_v2,
    ...gatewaySwitch,
    firmware: { isByPhone: true },
    links: { offline: true, nearSensors: 0 },
    isSwitch: false,
  },
  {
    kind: kind.ROOT_TYPE_VORN_WSWITCH_QDR,
    ...gatewaySwitch,
    name: 'deviceTypeNameWithBtn.lanWallSwitchQDR',
    looksLikeSwitch: true,
    links: { meters: true, offline: true, nearSensors: 0 },
    firmware: { image: kind.ROOT_TYPE_VORN_WSWITCH_v2, isByPhone: true },
  },
  {
    kind: kind.ROOT_TYPE_VORN_WS_MESH,
    ...gatewaySwitch,
    name: 'deviceTypeNameWithBtn.sovelanMechanicalSwitch',
    isOfNewMesh: true,
    advertises: [{ word: /WSM/, as: `Mesh_${kind.ROOT_TYPE_VORN_WS_MESH}` }],
  },
  {
    kind: kind.ROOT_TYPE_VORN_WSL,
    ...gatewaySwitch,
    name: 'deviceTypeNameWithBtn.vornWsl',
    isOfNewMesh: true,
    // Its channels follow the word.
    advertises: [{ word: /_1L_\d+/i }],
  },
  {
    kind: kind.ROOT_TYPE_VORN_SWITCH_WC,
    ...gatewaySwitch,
    name: 'deviceTypeNameWithBtn.wifiWallSwitchWC',
    picture: devices.bathSwitch,
    sort: 'bathroomSwitch',
    advertises: [{ word: /SWWC/ }],
    looksLikeSwitch: true,
    links: { meters: true, offline: true },
    hasChosenIcons: false,
  },
];
export const gatewayShockSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_VORN_SWSHOCK,
    ...gatewaySwitch,
    name: 'deviceTypeNameWithBtn.lanSwShock',
    picture: devices.shockSwitch,
    sort: 'shockSwitch',
    gatewayStates: [KEY_COLLECTION_LEAKAGE],
    advertises: [{ word: /SHOCK/i }],
    looksLikeSwitch: true,
    links: { meters: true },
    firmware: { image: kind.ROOT_TYPE_VORN_WSWITCH_v2, isByPhone: true },
  },
];

const simSwitch = {
  pressesFrom: 0,
  ...relay,
  name: 'deviceTypeNameWithBtn.simSwitch',
  picture: devices.simSwitch,
  hasChosenIcons: true,
  sort: 'simSwitch',
  road: 'sim',
  isInCar: true,
  links: { meters: true },
} satisfies Partial<KindRow>;
export const simSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_SIM_SWITCH,
    ...simSwitch,
    sim: { isSealed: true },
    adding: [{ group: 'switches', place: 6, name: 'simTarsuSwitch', ways: SIM_WAYS }],
    firmware: { pace: 600 },
  },
  {
    kind: kind.ROOT_TYPE_SIM_SWITCH_V2,
    ...simSwitch,
    sim: { takesMerged: true },
    takesAllAtOnce: true,
    firmware: { pace: 1200 },
  },
  {
    kind: kind.ROOT_TYPE_SIM_SWITCH_V3,
    ...simSwitch,
    sim: { hasNoBalance: true },
    takesAllAtOnce: true,
    firmware: { pace: 1200 },
  },
];

const stairSwitch = {
  name: 'deviceTypeNameWithBtn.stairSwitch',
  picture: devices.stairSwitch,
  sort: 'stairSwitch',
  canTurn: true,
} satisfies Partial<KindRow>;
export const stairSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_SWSTAIR,
    ...stairSwitch,
    links: { stairSensors: true, listsAll: true },
  },
  {
    kind: kind.ROOT_TYPE_SW_STAIR_SWITCH,
    ...stairSwitch,
    links: { offline: true },
    firmware: { isOverBluetooth: true },
  },
];

export const bathroomSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_WALL_SWITCH_WC,
    trialPlace: 11,
    pressesFrom: 0,
    ...relay,
    name: 'deviceTypeNameWithBtn.wifiWallSwitchWC',
    picture: devices.bathSwitch,
    sort: 'bathroomSwitch',
    road: 'wifi',
    isInCar: true,
    isChecked: true,
    links: { meters: true, offline: true, stairSensors: true },
  },
];
