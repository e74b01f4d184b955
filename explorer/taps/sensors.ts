import { antiTheftAlarm } from '../../simulator/devices/antiTheft';
import type { Device, Frame } from '../../simulator/devices/device';
import { pump } from '../../simulator/devices/pump';
import { presenceRadar } from '../../simulator/devices/radar';
import { rfChild, rfHub } from '../../simulator/devices/rfHub';
import { wifiClimateSensor, wifiDoorSensor } from '../../simulator/devices/sensors';
import {
  climateSensor,
  doorContact,
  motionSensor,
  newSmokeSensor,
  smokeSensor,
} from '../../simulator/gateways/models';
import {
  checkOnline,
  type DeviceRecord,
  deviceOf,
  marksOf,
  routes,
  statusOf,
  type TextKey,
  translate,
} from '../app';
import { serverEvents } from '../events';
import { choose, press, texts } from '../phone/screen';
import type { Build, States, TestDevice, Use } from './device';
import { type AnyModel, behindGateway, OTHER_USER, withChannels } from './switches';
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
      // Until the app knows the value, a press only asks for it.
      const isKnown = () => shown(deviceOf(name)) !== undefined;
      return [{ what: `presses “${text}”`, wish, act: () => isKnown() && press(text) }];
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

const SENSOR = 'Sensor';

/** What a sensor detects */
interface Detection {
  /** What happens, and what the sensor reports then */
  events: Record<string, Frame>;
  /** The texts with which the app shows a report */
  textOf: (report: Frame) => string;
  /** What the app shows. By default, that's the text on the tile. */
  shown?: (record: DeviceRecord) => string;
}

/** A sensor, which users only look at. `report`: it sends these values. */
function sensorOf(
  device: Device,
  { events, textOf, shown = (record) => statusOf(record).text }: Detection,
  report = (values: Frame): unknown => device.model.events?.measure?.(device, values),
): TestDevice {
  return {
    device,
    parts: {
      state: {
        record: SENSOR,
        real: () => textOf(device.state),
        shown: (record) => (checkOnline(record) ? shown(record) : 'offline'),
      },
    },
    uses: [],
    others: Object.fromEntries(
      Object.entries(events).map(([what, values]) => [
        what,
        () => {
          report(values);
          return { state: textOf(device.state) };
        },
      ]),
    ),
    meaning: () => ({}),
    // The server stores the reports.
    events: serverEvents,
  };
}

const onWifi =
  (model: AnyModel, detection: Detection): Build =>
  (world, house, room) => {
    const device: Device = world.addDevice(house, room, model, [SENSOR]);
    // It wakes up with a new battery.
    device.onPower = () => void setTimeout(() => device.model.events?.measure?.(device, {}));
    return sensorOf(device, detection);
  };
const onGateway = (model: AnyModel, detection: Detection) =>
  behindGateway(model, [SENSOR], (device) => sensorOf(device, detection));

const textFor = (isOn: unknown, [on, off]: readonly [TextKey, TextKey]) =>
  translate(Number(isOn) ? on : off);
const doorTexts = ['ocsSensor.open', 'ocsSensor.close'] as const;

export const wifiDoor = onWifi(wifiDoorSensor, {
  events: { 'someone opens the door': { state: 1 }, 'someone closes the door': { state: 0 } },
  textOf: ({ state }) => textFor(state, doorTexts),
});
export const doorBehindGateway = onGateway(doorContact, {
  events: { 'someone opens the door': { value: 1 }, 'someone closes the door': { value: 0 } },
  textOf: ({ value }) => textFor(value, doorTexts),
});
export const motionBehindGateway = onGateway(motionSensor, {
  events: { 'someone passes by': { value: 1 }, 'nobody has passed by for a while': { value: 0 } },
  textOf: ({ value }) => textFor(value, ['mosSensor.motion', 'mosSensor.noMotion']),
});

const climate: Detection = {
  events: {
    'it gets warmer': { temp: 31, humi: 50 },
    'it gets colder': { temp: 12, humi: 50 },
    'it rains': { temp: 12, humi: 90 },
  },
  textOf: ({ temp, humi }) => `${Math.trunc(Number(temp))}℃ ${humi}%`,
  shown: (record) =>
    marksOf(record)
      .flatMap(({ text = [] }) => text)
      .join(' '),
};
export const wifiClimate = onWifi(wifiClimateSensor, climate);
export const climateBehindGateway = onGateway(climateSensor, climate);

const smokeTexts = ['smokeSensor.smoke', 'smokeSensor.noSmoke'] as const;
const smoke: Detection = {
  events: { 'there is smoke': { warning: 1 }, 'the smoke is gone': { warning: 0 } },
  textOf: ({ warning }) => textFor(warning, smokeTexts),
  shown: () => texts().find((text) => smokeTexts.some((key) => text === translate(key))) ?? '',
};
const withPage =
  (build: Build): Build =>
  (...place) => ({ ...build(...place), page: routes.KEY_INFO_DEVICE });
export const smokeBehindGateway = withPage(onGateway(smokeSensor, smoke));

/** After an outage, it says “unknown” until the sensor has reported something. An alarm stays until then. */
export const newSmokeBehindGateway: Build = (...place) => {
  const subject = withPage(onGateway(newSmokeSensor, smoke))(...place);
  const { state } = subject.parts as { state: TestDevice['parts'][string] };
  const isKnown = () => smoke.shown?.(deviceOf(SENSOR)) === translate('smokeSensor.noSmoke');
  return { ...subject, parts: { state: { ...state, isKnown } }, reportsOnce: true };
};

/** A sensor whose reports a radio hub forwards */
const onRadio =
  (kind: string, code: number, detection: Detection): Build =>
  (world, house, room) => {
    const sn = 40_119;
    const hub: Device = world.addDevice(house, room, rfHub, ['Radio hub']);
    hub.state.paired.add(sn);
    const child = world.newDevice(rfChild(kind), 1, `ZOV${sn}RF`);
    child.topic = hub.topic;
    world.place(child, room, [SENSOR]);
    const subject = sensorOf(child, detection, ({ value }) => {
      child.state.isOn = value === 1;
      hub.model.events?.hear?.(hub, { code, sn, value });
    });
    return { ...subject, device: hub };
  };
export const radioDoor = onRadio('rfdoor', 420, {
  events: { 'someone opens the door': { value: 1 }, 'someone closes the door': { value: 0 } },
  textOf: ({ isOn }) => textFor(isOn, doorTexts),
});
export const radioSmoke = withPage(
  onRadio('rfsmoke', 400, {
    ...smoke,
    events: { 'there is smoke': { value: 1 }, 'the smoke is gone': { value: 0 } },
    textOf: ({ isOn }) => textFor(isOn, smokeTexts),
  }),
);
