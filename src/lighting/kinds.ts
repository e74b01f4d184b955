import * as kind from '../app/constants/kinds';
import { AP_CONFIG } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

const networkLed = {
  name: 'deviceTypeNameWithBtn.driverLed',
  picture: devices.ledDriver,
  canTurn: true,
  isFoundById: true,
} satisfies Partial<KindRow>;
export const ledNetworks: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_DRIVER_LED,
    ...networkLed,
    newName: 'newName.mainLed',
    adding: [{ group: 'leds', place: 2, name: { is: 'Driver Led' }, ways: [AP_CONFIG] }],
    sort: 'lamp',
    road: 'wifi',
    isSwitch: true,
    looksLikeSwitch: true,
    isInCar: true,
  },
  { kind: kind.ROOT_TYPE_DRIVER_LED_FT62, ...networkLed, sort: 'lamp' },
  {
    kind: kind.ROOT_TYPE_SW_DRIVER_LED,
    ...networkLed,
    name: 'deviceTypeNameWithBtn.driverLedSwitch',
    picture: devices.ledSwitch,
    newName: 'newName.ledSwitch',
    sort: 'lampSwitch',
  },
  {
    kind: kind.ROOT_TYPE_KNOB_DRIVER_LED,
    ...networkLed,
    name: 'deviceTypeNameWithBtn.driverLedKnob',
    picture: devices.knob,
    newName: 'newName.knob',
    adding: [{ group: 'leds', place: 1, name: { is: 'Knob' }, ways: [AP_CONFIG] }],
    sort: 'knob',
    isSwitch: true,
  },
  {
    kind: kind.ROOT_TYPE_DALI_MASTER,
    ...networkLed,
    name: 'deviceTypeNameWithBtn.daliMaster',
    picture: devices.daliMaster,
    newName: 'newName.daliMaster',
    adding: [{ group: 'leds', place: 3, name: { is: 'Dali Master' }, ways: [AP_CONFIG] }],
    sort: 'daliMaster',
    road: 'wifi',
    isSwitch: true,
  },
];

export const stairLeds: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_STAIR_LED_2_LINES,
    name: 'deviceTypeNameWithBtn.stairLed2Line',
    picture: devices.stairLed,
    newName: 'newName.stairLed',
    adding: [
      {
        group: 'switches',
        place: 17,
        name: 'deviceTypeNameWithBtn.stairLed2Line',
        ways: [AP_CONFIG],
      },
    ],
    sort: 'stairLed',
    road: 'wifi',
    isSwitch: true,
    canTurn: true,
    hasClock: true,
  },
];

export const linkedStairSwitches: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_STAIR_SWITCH,
    trialPlace: 17,
    pressesFrom: 0,
    name: 'deviceTypeNameWithBtn.stairSwitch',
    picture: devices.stairSwitch,
    hasChosenIcons: true,
    sort: 'stairSwitch',
    road: 'wifi',
    isSwitch: true,
    looksLikeSwitch: true,
    canTurn: true,
    isInCar: true,
    firmware: {
      second: kind.ROOT_TYPE_STAIR_SWITCH_BLE,
      linked: kind.ROOT_TYPE_STAIR_SWITCH_BLE_LINK,
      others: [
        kind.ROOT_TYPE_STAIR_SWITCH_BLE_LINK,
        kind.ROOT_TYPE_STAIR_SWITCH_MOTION_SENSOR_LINK,
      ],
      isOverBluetooth: true,
    },
  },
];

export const partnerLights: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_FENAR_LED,
    pressesFrom: 0,
    name: 'deviceTypeNameWithBtn.led',
    picture: devices.panelLight,
    hasChosenIcons: true,
    newName: 'newName.led',
    road: 'wifi',
    isSwitch: true,
    looksLikeSwitch: true,
    canTurn: true,
    isInCar: true,
    firmware: { image: `${kind.ROOT_TYPE_FENAR_LED}_low` },
  },
];
