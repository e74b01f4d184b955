import * as kind from '../app/constants/kinds';
import { AP_CONFIG } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

export const wifiFans: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_FAN_WIFI,
    trialPlace: 28,
    pressesFrom: 0,
    name: 'deviceTypeNameWithBtn.fanWifi',
    picture: devices.wallFan,
    hasChosenIcons: true,
    adding: [
      { group: 'switches', place: 13, name: 'deviceTypeNameWithBtn.fanWifi', ways: [AP_CONFIG] },
    ],
    sort: 'fan',
    road: 'wifi',
    isSwitch: true,
    canTurn: true,
    isInCar: true,
    firmware: { pace: 500 },
  },
];

const ceilingFan = {
  name: 'deviceTypeNameWithBtn.fanOEM',
  picture: devices.ceilingFan,
  isSpokesman: true,
  isFoundById: true,
  road: 'wifi',
  isSwitch: true,
  canTurn: true,
  isInCar: true,
} satisfies Partial<KindRow>;
export const ownFans: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_FAN_OEM_AC,
    trialPlace: 33,
    goesBack: true,
    ...ceilingFan,
    newName: 'newName.fanAc',
    adding: [
      { group: 'switches', place: 16, name: 'deviceTypeNameWithBtn.fanOEM', ways: [AP_CONFIG] },
    ],
    sort: 'ceilingFan',
  },
  {
    kind: kind.ROOT_TYPE_FAN_OEM_DC,
    trialPlace: 31,
    goesBack: true,
    ...ceilingFan,
    newName: 'newName.fanDc',
    sort: 'ceilingFan',
  },
  {
    kind: kind.ROOT_TYPE_FAN_OEM_IR,
    trialPlace: 32,
    goesBack: true,
    ...ceilingFan,
    newName: 'newName.fanIr',
    sort: 'infraredFan',
  },
];
