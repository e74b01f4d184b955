import type { Device } from '../../simulator/devices/device';
import { breaker } from '../../simulator/devices/energy';
import { stairLed } from '../../simulator/devices/stairLeds';
import { shockSwitch, wallSwitch } from '../../simulator/devices/switches';
import { checkOnline, type DeviceRecord, routes, translate } from '../app';
import { press } from '../phone/screen';
import type { Build } from './device';
import { type Setting, settingsOf } from './sensors';
import { OTHER_USER } from './switches';
import { onOff, pressButton } from './uses';

// Settings of switches and lamps, which the device stores

// biome-ignore lint/suspicious/noExplicitAny: devices have different states
const firstChannel = (state: any) => state.channels[0];

const afterPowerCut: Setting = {
  row: 'switch.powerOn',
  code: 121,
  member: 'po',
  real: (state) => firstChannel(state).powerOn,
  shown: ({ powerState }) => powerState,
  choices: { 0: 'keepStable', 1: 'on', 2: 'off' },
};
export const switchSettings = settingsOf(wallSwitch, { power: afterPowerCut });
export const breakerSettings = settingsOf(breaker, { power: afterPowerCut });
const protection = settingsOf(shockSwitch, {
  protection: {
    row: 'switch.shockProtection',
    code: 73,
    member: 'disable_as',
    real: ({ isProtected }) => (isProtected ? 0 : 1),
    shown: ({ disable_as }) => disable_as,
    choices: { 0: 'on', 1: 'off' },
  },
});
/** The boiler only reports changes of its protection. Until then, and after an outage, the app shows it as unknown. */
export const boilerSettings: Build = (...place) => {
  const { parts, ...boiler } = protection(...place);
  const shown = (record: DeviceRecord) =>
    record.disable_as === undefined ? undefined : parts.protection?.shown(record);
  return {
    ...boiler,
    parts: { protection: { record: 'Device', real: () => '', ...parts.protection, shown } },
    reportsOnce: true,
  };
};

/** The buttons on the page of stair lights, whose values are 1 for on and 2 for off */
const stairButtons = {
  enable: { code: 20, text: 'StairLed.sensors', shown: 'enableLed' },
  buzz: { code: 22, text: 'StairLed.buzzer', shown: 'buzz' },
} as const;
export const stairLightSettings: Build = (world, house, room) => {
  const name = 'Stair lights';
  const device: Device = world.addDevice(house, room, stairLed, [name]);
  const buttons = Object.entries(stairButtons);
  const stateOf = (value: unknown) => onOff(Number(value) === 1);
  return {
    device,
    parts: Object.fromEntries(
      buttons.map(([part, { shown }]) => [
        part,
        {
          record: name,
          real: () => stateOf(device.state[part]),
          shown: (record: DeviceRecord) =>
            checkOnline(record) ? stateOf(record[shown]) : 'offline',
        },
      ]),
    ),
    uses: buttons.map(([part, { text }]) =>
      pressButton(translate(text), (toggle) => ({ [part]: toggle(part) })),
    ),
    others: {},
    meaning: (frame) =>
      Object.fromEntries(
        buttons
          .filter(([, { code }]) => frame[device.frameKey] === code)
          .map(([part]) => [part, stateOf(frame[part])]),
      ),
    page: routes.KEY_STAIR_LED_CONTROL_SCREEN,
    isSetting: true,
  };
};

/** The lock that keeps a breaker off during repairs */
export const repairLock: Build = (world, house, room) => {
  const name = 'Breaker';
  const device: Device = world.addDevice(house, room, breaker, [name]);
  const key = device.frameKey;
  const text = translate('ATM.lock');
  const understand = () => press(translate('ATM.lockUnderstand'));
  const lockByOther = (lock: number) => () => {
    device.answer({ [key]: 133, index: 0, lock, u: OTHER_USER });
    return { lock: onOff(lock) };
  };
  return {
    device,
    parts: {
      lock: {
        record: name,
        real: () => onOff(firstChannel(device.state).lock),
        shown: (record) => (checkOnline(record) ? onOff(Number(record.lockMode)) : 'offline'),
      },
    },
    uses: [
      {
        what: 'locks or unlocks it',
        wish: (toggle) => ({ lock: toggle('lock') }),
        // The switch appears once the user has understood what it does.
        act() {
          if (press(text)) return;
          understand();
          return false;
        },
      },
    ],
    prepare: async () => void understand(),
    others: {
      'another phone locks it': lockByOther(1),
      'another phone unlocks it': lockByOther(0),
    },
    meaning: (frame) => (frame[key] === 133 ? { lock: onOff(Number(frame.lock)) } : {}),
    page: routes.KEY_NAME_SETTING_ATM_LOCK,
    isSetting: true,
  };
};
