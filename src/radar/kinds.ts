import * as kind from '../app/constants/kinds';
import { AP_CONFIG, WIFI_WAYS } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

export const presenceRadars: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_RADA,
    trialPlace: 22,
    name: 'deviceTypeNameWithBtn.presence',
    picture: devices.presence,
    newName: 'newName.presence',
    adding: [
      { group: 'sensors', place: 1, name: 'ceilingPresenceSensor2', ways: WIFI_WAYS },
      { group: 'sensors', place: 2, name: 'ceilingPresenceSensor', ways: WIFI_WAYS },
    ],
    sort: 'radar',
    road: 'wifi',
    isSwitch: true,
    canTurn: true,
    isInCar: 'relay',
  },
];

export const bathroomControllers: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_RADA_WC,
    trialPlace: 34,
    goesBack: true,
    name: 'deviceTypeNameWithBtn.bathroomHeater',
    picture: devices.bathHeater,
    newName: 'newName.bathroomHeater',
    adding: [
      {
        group: 'switches',
        place: 18,
        name: 'deviceTypeNameWithBtn.bathroomHeater',
        ways: [AP_CONFIG],
      },
    ],
    sort: 'bathroomHeater',
    road: 'wifi',
    isSwitch: true,
    isInCar: 'relay',
    hasClock: true,
  },
];
