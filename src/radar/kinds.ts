import * as kind from '../app/constants/kinds';
import { AP_CONFIG, WIFI_METHODS } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds/kinds';

export const presenceRadars: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_RADA,
    testListOrder: 22,
    name: 'deviceTypeNameWithBtn.presence',
    picture: devices.presence,
    newName: 'newName.presence',
    setupEntries: [
      { group: 'sensors', order: 1, name: 'ceilingPresenceSensor2', methods: WIFI_METHODS },
      { group: 'sensors', order: 2, name: 'ceilingPresenceSensor', methods: WIFI_METHODS },
    ],
    sort: 'radar',
    mayActLate: true,
    connection: 'wifi',
    isSwitch: true,
    canTurn: true,
    isAvailableInCar: 'relay',
  },
];

export const bathroomControllers: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_RADA_WC,
    testListOrder: 34,
    hasPulseMode: true,
    name: 'deviceTypeNameWithBtn.bathroomHeater',
    picture: devices.bathHeater,
    newName: 'newName.bathroomHeater',
    setupEntries: [
      {
        group: 'switches',
        order: 18,
        name: 'deviceTypeNameWithBtn.bathroomHeater',
        methods: [AP_CONFIG],
      },
    ],
    sort: 'bathroomHeater',
    mayActLate: false,
    connection: 'wifi',
    isSwitch: true,
    isAvailableInCar: 'relay',
    hasClock: true,
  },
];
