import { antiTheftAlarm } from '../../simulator/devices/antiTheft';
import type { Device, Frame } from '../../simulator/devices/device';
import { pump } from '../../simulator/devices/pump';
import { presenceRadar } from '../../simulator/devices/radar';
import { rfHub } from '../../simulator/devices/rfHub';
import { checkOnline, type DeviceRecord, deviceOf, routes, type TextKey, translate } from '../app';
import { choose, press } from '../phone/screen';
import type { Build, States, Use } from './device';
import { type AnyModel, OTHER_USER, withChannels } from './switches';
import { onOff, tapCorner } from './uses';

// Sensors, alarm systems and pumps: their settings, and what they switch

/** A setting on the information page of a device */
export interface Setting {
  /** The text of its row */
  row: TextKey;
  /** The code of the command that changes it, and the member that contains the value */
  code: number;
  member: string;
  /** The value in the device */
  real: (state: Frame) => unknown;
  /** The value in the app's record */
  shown: (record: DeviceRecord) => unknown;
  /** The texts of its values. Without them, it's a switch with the values 0 and 1. */
  choices?: Record<number, TextKey>;
}

/** A device with these settings, by name */
export const settingsOf =
  (model: AnyModel, settings: Record<string, Setting>): Build =>
  (world, house, room) => {
    const name = 'Device';
    const device: Device = world.addDevice(house, room, model, [name]);
    const key = device.frameKey;
    const all = Object.entries(settings);
    const valuesOf = ({ choices = { 0: 'off', 1: 'on' } }: Setting) => Object.entries(choices);
    const usesOf = ([part, setting]: [string, Setting]): Use[] => {
      const { row, choices, shown } = setting;
      const text = translate(row);
      if (choices)
        return valuesOf(setting).map(([value, choice]) => ({
          what: `sets “${text}” to “${translate(choice)}”`,
          wish: () => ({ [part]: value }),
          act: () => choose(text, translate(choice)),
        }));
      const wish = () => ({ [part]: Number(shown(deviceOf(name))) ? '0' : '1' });
      return [{ what: `presses “${text}”`, wish, act: () => press(text) }];
    };
    const byOther =
      (part: string, { code, member }: Setting, value: string) =>
      () => {
        device.answer({ [key]: code, [member]: Number(value), u: OTHER_USER });
        return { [part]: value };
      };
    return {
      device,
      parts: Object.fromEntries(
        all.map(([part, { real, shown }]) => [
          part,
          {
            record: name,
            real: () => String(real(device.state)),
            shown: (record) => (checkOnline(record) ? String(shown(record)) : 'offline'),
          },
        ]),
      ),
      uses: all.flatMap(usesOf),
      others: Object.fromEntries(
        all.flatMap(([part, setting]) =>
          valuesOf(setting).map(([value, choice]) => [
            `another phone sets ${part} to “${translate(choice)}”`,
            byOther(part, setting, value),
          ]),
        ),
      ),
      meaning: (frame): States =>
        Object.fromEntries(
          all
            .filter(([, { code, member }]) => frame[key] === code && member in frame)
            .map(([part, { member }]) => [part, String(frame[member])]),
        ),
      page: routes.KEY_INFO_DEVICE,
      isSetting: true,
    };
  };

const alarmOption = (member: 'en' | 'sm' | 'tb') => ({
  member,
  real: ({ options }: Frame) => (options as Frame)[member],
  shown: (record: DeviceRecord) => record[member],
});
export const alarmSystem = settingsOf(antiTheftAlarm, {
  sensor: { row: 'thief.sensor', code: 220, ...alarmOption('en') },
  notifications: { row: 'receiveNotify', code: 225, ...alarmOption('tb') },
  mode: {
    row: 'thief.mode',
    code: 222,
    ...alarmOption('sm'),
    choices: { 0: 'antiTheftMode', 1: 'guestNotificationMode' },
  },
});

export const pumpMode = settingsOf(pump, {
  mode: {
    row: 'buoy.modeAutomatic',
    code: 200,
    member: 'auto',
    real: ({ auto }) => auto,
    shown: ({ buoyState }) => buoyState,
    choices: { 0: 'off', 1: 'on' },
  },
  floats: {
    row: 'buoy.modeBuoy',
    code: 203,
    member: 'p_m',
    real: ({ p_m }) => p_m,
    shown: ({ buoyMode }) => buoyMode,
    choices: { 0: 'buoy.useBothBuoy', 1: 'buoy.useOneBuoy' },
  },
});

export const radioHub = settingsOf(rfHub, {
  bells: {
    row: 'turnBellStatus',
    code: 480,
    member: 'silent',
    real: ({ silent }) => silent,
    shown: ({ silent }) => silent,
    choices: { 0: 'turnOnBell', 1: 'turnOffBell' },
  },
});

export const radar = settingsOf(presenceRadar, {
  sensitivity: {
    row: 'sensitivity_setting',
    code: 10,
    member: 'value',
    real: ({ sensitivity }) => sensitivity,
    shown: ({ sensitivity }) => sensitivity,
    choices: { 3: 'lessSensitive', 2: 'normal', 1: 'verySensitive' },
  },
  mounting: {
    row: 'rada.place',
    code: 23,
    member: 'radar_type',
    real: ({ radar_type }) => radar_type,
    shown: ({ radar_type }) => radar_type,
    choices: { 1: 'rada.altitudeRada', 2: 'rada.ceilingRada' },
  },
});

const RELAY = 'Sensor light';
/** The relay of a sensor. The sensor may also switch it. */
const relayOf =
  (model: AnyModel): Build =>
  (world, house, room) => {
    const device: Device = world.addDevice(house, room, model, ['Sensor', RELAY]);
    return withChannels(device, [RELAY], { taps: [tapCorner(RELAY, '2')] });
  };
export const alarmLight = relayOf(antiTheftAlarm);
export const radarRelay: Build = (...place) => {
  const subject = relayOf(presenceRadar)(...place);
  const { device, others } = subject;
  const move = (isPresent: boolean) => () => {
    device.model.events?.presence?.(device, isPresent ? 1 : 0);
    return { 2: onOff(isPresent) };
  };
  return {
    ...subject,
    others: {
      ...others,
      'someone enters the room': move(true),
      'everyone leaves the room': move(false),
    },
  };
};

/** Users control a pump in manual mode, otherwise its float switches do. */
export const manualPump: Build = (world, house, room) => {
  const device: Device = world.addDevice(house, room, pump, ['Pump']);
  device.state.auto = 0;
  return withChannels(device, ['Pump']);
};
