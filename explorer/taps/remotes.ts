import type { Device, Frame } from '../../simulator/devices/device';
import { irHub } from '../../simulator/devices/irHub';
import { rfHub } from '../../simulator/devices/rfHub';
import { addRemote } from '../../simulator/server/remotes';
import { rowCalled } from '../../simulator/world';
import {
  airConditionerState,
  checkOnline,
  type DeviceRecord,
  deviceOf,
  RootNavigator,
  routes,
  statusOf,
  type TextKey,
  translate,
} from '../app';
import { wait } from '../engine/clock';
import { addIncident } from '../engine/incidents';
import { pick, routeNow, texts } from '../phone/screen';
import type { Build, States, Use } from './device';
import { onOff, pressButton, runSteps, tapCorner } from './uses';

// Devices that are controlled with a remote, whose signals a hub transmits

const BRAND = 12;
const MODES = { 1: 'ac.mode.cool', 2: 'ac.mode.dry', 4: 'ac.mode.heat' } as const;
const [COLDEST, WARMEST] = [16, 30];
/** ms after the last tap until the app sends the temperature */
const TAP_PAUSE = 1000;

/** The state in a command or of the air conditioner itself */
const airStates = ({ power, temp, mode }: Frame): States => ({
  power: onOff(Number(power) === 1),
  temp: String(temp),
  mode: String(mode),
});

export const airConditioner: Build = (world, house, room) => {
  const name = 'Air conditioner';
  const hub: Device = world.addDevice(house, room, irHub, ['Infrared hub']);
  rowCalled([house], 'Infrared hub').more.root_extra = 'pro';
  addRemote(world, hub, room, { name, category: 1, brand: BRAND });
  const air = { brand: BRAND, power: 0, temp: 25, mode: 1, fan: 0 };
  hub.state.airs.push(air);
  const shown = (record: DeviceRecord) =>
    checkOnline(record) ? airStates({ ...airConditionerState(record) }) : undefined;
  // Air conditioners report nothing, but the hub sees the signals of their remotes.
  const byRemote = (change: Partial<typeof air>) => () => {
    hub.model.events?.remote?.(hub, { ...air, ...change });
    return airStates(air);
  };
  /** The hub doesn't see the signal, for example because someone stands in front of it. */
  const byHiddenRemote = (change: Partial<typeof air>) => () => {
    addIncident();
    return airStates(Object.assign(air, change));
  };
  const seen = () => Number.parseInt(texts().find((text) => /^\d+°C$/.test(text)) ?? '', 10);
  /** While the page shows no state, every button also turns the air conditioner on. */
  const withPower = (wish: States): States =>
    Number.isNaN(seen()) ? { ...wish, power: undefined } : wish;
  /** Changes the temperature that the user sees on the page. */
  const step = (label: TextKey, by: number): Use => ({
    ...pressButton(translate(label), () => {
      const next = Math.min(Math.max(seen() + by, COLDEST), WARMEST);
      return withPower({ temp: Number.isNaN(next) ? undefined : String(next) });
    }),
    tapPause: TAP_PAUSE,
  });
  const setMode = ([code, label]: [string, TextKey]): Use => ({
    what: `sets the mode to “${translate(label)}”`,
    wish: () => withPower({ mode: code }),
    act: () => pick('Mode', translate(label)),
  });
  const isOpen = () => routeNow() === routes.KEY_NAME_AC;
  const switchPage = () =>
    isOpen()
      ? RootNavigator.goBack()
      : RootNavigator.navigate(routes.KEY_NAME_AC, { deviceId: deviceOf(name).id });
  const tap = tapCorner(name, 'power');
  /** What the user has chosen in the editor of the scene */
  const off = { ...air, power: 0 };
  const leave: Use = {
    what: 'runs a scene that turns it off',
    // The page may still wait for another tap before it sends a temperature.
    wish: () => ({ power: 'off', temp: undefined, mode: undefined }),
    act: () => runSteps('off', [{ key: name, device: deviceOf(name), select: off }]),
  };
  return {
    device: hub,
    parts: Object.fromEntries(
      ['power', 'temp', 'mode'].map((part) => [
        part,
        {
          record: name,
          real: () => airStates(air)[part] as string,
          shown: (record) => shown(record)?.[part] ?? 'offline',
        },
      ]),
    ),
    uses: [
      // The page covers the tile.
      { ...tap, act: (goOn) => !isOpen() && tap.act(goOn) },
      { what: 'opens or closes its page', wish: () => ({}), act: switchPage },
      pressButton(translate('key.powerOn'), { power: 'on' }),
      pressButton(translate('key.powerOff'), { power: 'off' }),
      leave,
      step('ac.warmer', 1),
      step('ac.colder', -1),
      ...Object.entries(MODES).map(setMode),
    ],
    others: {
      'its remote turns it on': byRemote({ power: 1 }),
      'its remote turns it off': byRemote({ power: 0 }),
      'its remote sets 20°C': byRemote({ temp: 20 }),
      'its remote turns it on, and the hub doesn’t notice': byHiddenRemote({ power: 1 }),
      'its remote turns it off, and the hub doesn’t notice': byHiddenRemote({ power: 0 }),
    },
    meaning: (frame) => (frame.irwifi2 === 1 || frame.irchild2 === 1 ? airStates(frame) : {}),
    page: routes.KEY_NAME_AC,
    // The state is unknown until someone has used a remote.
    async prepare() {
      byRemote({})();
      await wait(500);
    },
    reportsOnce: true,
  };
};

/** Codes by the label of their key */
const codes = { 'Turn on': 'T24=', 'Turn off': 'T2Zm', 'Volume up': 'VXA=', Speed: 'U3A=' };
type Label = keyof typeof codes;

interface Remote {
  category: number;
  /** The page with its keys */
  page: string;
  /** The keys as the server stores them */
  keys: Partial<Record<Label, object>>;
  more?: object;
  isRadio?: boolean;
  /** The key that has led to the state on its tile. Missing: it shows no state. */
  shown?: (record: DeviceRecord) => Label | undefined;
}

/** A remote with a code for each key */
const remoteOf =
  ({ category, page, keys, more, isRadio, shown }: Remote): Build =>
  (world, house, room) => {
    const name = 'Remote';
    const hub: Device = isRadio
      ? world.addDevice(house, room, rfHub, ['Hub'])
      : world.addDevice(house, room, irHub, ['Hub']);
    addRemote(world, hub, room, { name, category });
    const remote = Object.values(keys).map((key, index) => ({ id: index + 1, ...key }));
    Object.assign(rowCalled([house], name).more, { remote, ...more });
    const labelOf = (code: unknown) =>
      Object.entries(codes).find(([, one]) => one === code)?.[0] ?? 'nothing';
    const real = () => labelOf(hub.state.sent.at(-1));
    return {
      device: hub,
      parts: {
        key: {
          record: name,
          real,
          shown: (record) => (checkOnline(record) ? shown?.(record) : 'offline'),
        },
      },
      uses: Object.keys(keys).map((label) => pressButton(label, { key: label })),
      others: {},
      meaning: ({ data }): States => (data ? { key: labelOf(data) } : {}),
      page,
      isPress: true,
      reportsOnce: true,
    };
  };

const televisionKey = (key_name: string, label: Label) => ({ key_name, key_value: codes[label] });
export const television = remoteOf({
  category: 18,
  page: routes.KEY_NAME_TV,
  keys: {
    'Turn on': televisionKey('powerOn', 'Turn on'),
    'Turn off': televisionKey('powerOff', 'Turn off'),
    'Volume up': televisionKey('vol+', 'Volume up'),
  },
});

const learnedKey = (key_button: string, label: Label) => ({
  ...televisionKey('', label),
  key_button,
  properties: '{}',
});
const learned = {
  keys: {
    'Turn on': learnedKey('powerOn', 'Turn on'),
    'Turn off': learnedKey('powerOff', 'Turn off'),
    Speed: learnedKey('speed', 'Speed'),
  },
  more: { template: '2' },
};
export const learnedFan = remoteOf({
  ...learned,
  category: 19,
  page: routes.KEY_NAME_HOME_REMOTE_CUSTOM_IR,
});
export const radioRemote = remoteOf({
  ...learned,
  category: 21,
  page: routes.KEY_HSRF_CUSTOM_LEARN,
  isRadio: true,
});

const learnedState = (key_learn: string, label: Label) => ({
  key_value: JSON.stringify({ key_learn, cmd: codes[label], mode: 1, fan: 1, temp: 25 }),
});
export const learnedAirConditioner = remoteOf({
  category: 20,
  page: routes.KEY_NAME_HOME_LEARN_AC,
  keys: {
    'Turn on': learnedState('LEARN_POWER_ON', 'Turn on'),
    'Turn off': learnedState('LEARN_POWER_OFF', 'Turn off'),
  },
  shown(record) {
    const { text } = statusOf(record);
    return text === translate('on')
      ? 'Turn on'
      : text === translate('off')
        ? 'Turn off'
        : undefined;
  },
});
