import type { Answer, Device, Frame, Model } from './device';

/** Members of a LED network, by their index in it, and its 16 groups. */
export interface LedNetwork {
  lamps: Map<number, Device<LampState>>;
  groups: Set<number>[];
  /** the relay in front of the root */
  isPowered: boolean;
  /** of a DALI master: lamps on its line that it has not looked for yet */
  line: Map<number, Device<LampState>>;
  /** lets another member lead the network */
  lead: (root: Device<LampState>) => void;
}

export interface LampState {
  isOn: boolean;
  /** percent */
  brightness: number;
  warmth: number;
  /** 0 white and warm light, 1 white only, 2 warm only */
  type: number;
  swap: number;
  fade: number;
  /** after a power cut: 0 as before, 1 on, 2 off */
  powerOn: number;
  /** addresses of the remotes that command it */
  remotes: Remote[];
  /** only of the root, through which all are reached */
  net?: LedNetwork;
  /** button of a wall switch that commands it; the switch keeps the link too */
  link?: Frame;
}

interface Remote {
  /** bytes, separated by commas */
  mac: string;
  /** battery in percent */
  b: number;
  /** firmware */
  v: number;
}

const newRemote = (number: number): Remote => ({
  mac: `C4,4F,33,1A,00,${(16 + number).toString(16).toUpperCase()}`,
  b: 92,
  v: 3,
});

type Lamp = Device<LampState>;

const ALL = 255;
const PERCENT = ['brightness', 'warmth'] as const;

export const newNetwork = (lead: LedNetwork['lead'] = () => {}): LedNetwork => ({
  lamps: new Map(),
  groups: Array.from({ length: 16 }, () => new Set<number>()),
  isPowered: true,
  line: new Map(),
  lead,
});

const netOf = (root: Lamp): LedNetwork => {
  root.state.net ??= newNetwork();
  if (root.state.net.lamps.size === 0) root.state.net.lamps.set(0, root);
  return root.state.net;
};
/** Silent lamps do not hear their root either. */
const reached = (root: Lamp) =>
  [...netOf(root).lamps].filter(([, lamp]) => lamp === root || lamp.mood !== 'silent');
const lampsIn = (root: Lamp, group: unknown) =>
  reached(root)
    .filter(([index]) => Number(group) < 0 || netOf(root).groups[Number(group)]?.has(index))
    .map(([, lamp]) => lamp);
const lampAt = (root: Lamp, index: unknown) =>
  reached(root).find(([place]) => place === Number(index))?.[1];

/** Eight lamps to a number, the first in its lowest bit. */
function bits(indexes: number[]): number[] {
  const bytes = new Array(Math.ceil((Math.max(-1, ...indexes) + 1) / 8)).fill(0);
  for (const index of indexes) bytes[index >> 3] |= 1 << (index & 7);
  return bytes;
}

const isOnAction = (action: unknown) => Number(action) % 2 === 1;
const bit = (isSo: boolean) => (isSo ? 1 : 0);

const lampInfo = ({ state, model }: Lamp): Frame => ({
  ver: model.version,
  ps: [bit(state.isOn)],
  pcn: state.brightness,
  color: state.warmth,
  has_color: bit(state.type === 0),
  type: state.type,
  swap: state.swap,
  fade_time: state.fade,
});

const info: Answer<LampState> = (root, { index }) => {
  const lamp = lampAt(root, index ?? 0);
  if (index) return lamp && { index, ...lampInfo(lamp) };
  return {
    ver: root.model.version,
    streng: -58,
    ssid: 'Lan home',
    pass: 'wifi-password-31',
    ip: '192.168.1.61',
    po: [root.state.powerOn],
    ...lampInfo(root),
    relay_stt: bit(netOf(root).isPowered),
    dali_en: 0,
  };
};

/** Sets something on one lamp or, with `all_led` or index 255, on all. */
const set =
  (member: string, field: 'type' | 'swap' | 'fade'): Answer<LampState> =>
  (root, { u, ...frame }) => {
    const isAll = frame.all_led === 1 || frame.index === ALL;
    const lamps = isAll ? lampsIn(root, -1) : [lampAt(root, frame.index)];
    if (!lamps[0]) return;
    for (const lamp of lamps) if (lamp) lamp.state[field] = Number(frame[member]);
    return { u, ...frame, result: 1 };
  };

const setAll =
  (field: (typeof PERCENT)[number]): Answer<LampState> =>
  (root, { u, act_id, value }) => {
    for (const lamp of lampsIn(root, -1)) lamp.state[field] = Number(value);
    return { u, act_id, value };
  };
const setOne =
  (field: (typeof PERCENT)[number]): Answer<LampState> =>
  (root, { u, act_id, value, index }) => {
    const lamp = lampAt(root, index);
    if (!lamp) return;
    lamp.state[field] = Number(value);
    return { u, act_id, value, index };
  };

interface Setting {
  group_id: number;
  pcn: number;
  color: number;
}

const answers: Model<LampState>['answers'] = {
  0: (root, { u, act_id, action, group_id }) => {
    for (const lamp of lampsIn(root, group_id)) lamp.state.isOn = isOnAction(action);
    const relay_stt = bit(netOf(root).isPowered);
    return { u, act_id, action, group_id, relay_stt, result: 1 };
  },
  6: (_, { u, ls_index }) => ({ u, ls_index }),
  9: (root, { u, act_id, action }) => {
    const net = netOf(root);
    net.isPowered = isOnAction(action);
    return {
      ...{ u, act_id, relay_stt: bit(net.isPowered), result: 1 },
      ps: bit(net.isPowered && root.state.isOn),
    };
  },
  1: ({ model }) => ({ ver: model.version }),
  10: ({ state }) => state.link ?? {},
  11: ({ state }, { btn, en, id }) => {
    state.link = { btn, en, id };
    return { btn, en, id, result: 1 };
  },
  12: ({ state }) => {
    state.link = undefined;
    return { result: 1 };
  },
  23: ({ state }, { u, mac, result }) => {
    const remote = newRemote(state.remotes.length);
    if (mac !== remote.mac || result !== 1) return { u, mac, result: 0 };
    state.remotes.push(remote);
    return { u, ...remote, result: 1 };
  },
  24: ({ state }, { u, mac }) => {
    const plain = (text: unknown) => String(text).replace(/[,:]/g, '');
    state.remotes = state.remotes.filter((remote) => plain(remote.mac) !== plain(mac));
    return { u, mac, result: 1 };
  },
  26: ({ state }) => ({ remotes: state.remotes }),
  105: info,
  // Somebody presses a button of a new remote: the phone says whether it may command the lamps.
  *110(root) {
    yield 1500;
    root.report(22, { ...newRemote(root.state.remotes.length) });
    return undefined;
  },
  121: ({ state }, { po }) => {
    state.powerOn = Number(po);
    return { po: state.powerOn };
  },
  200: setAll('brightness'),
  201: setAll('warmth'),
  202: (root, { u, act_id, action, index }) => {
    const lamp = lampAt(root, index);
    if (!lamp) return;
    lamp.state.isOn = isOnAction(action);
    return { u, act_id, action, index, result: 1 };
  },
  203: setOne('brightness'),
  204: setOne('warmth'),
  212: (root, { index }) => {
    const lamp = lampAt(root, index);
    return lamp && { index, ...lampInfo(lamp) };
  },
  213: (root) => {
    // A DALI master is no lamp: the first place is that of lamp 1.
    const first = root.model.kind === 'm_dali' ? 1 : 0;
    const lamps = reached(root).filter(([index]) => index >= first);
    const lit = lamps.filter(([, { state }]) => state.isOn && netOf(root).isPowered);
    return {
      ls_node: bits(lamps.map(([index]) => index - first)),
      ls_state: bits(lit.map(([index]) => index - first)),
      ls_group: netOf(root).groups.map((members) => bit(members.size > 0)),
    };
  },
  214: (root, { u, act_id, ls }) => {
    for (const { group_id, pcn, color } of ls as Setting[])
      for (const { state } of lampsIn(root, group_id))
        Object.assign(state, { isOn: true, brightness: pcn, warmth: color });
    return { u, act_id, ls };
  },
  215: set('type', 'type'),
  216: set('swap', 'swap'),
  217: (root, { index }) => {
    const lamp = lampAt(root, index);
    return lamp && { index, type: lamp.state.type, swap: lamp.state.swap };
  },
  218: (root, { u, index }) => {
    const net = netOf(root);
    const next = lampAt(root, index);
    if (!next || next === root) return { u, index, result: 0 };
    net.lamps.set(0, next);
    net.lamps.set(Number(index), root);
    setTimeout(() => net.lead(next), 0);
    return { u, index, result: 1 };
  },
  219: set('fade_time', 'fade'),
  220: (root, { index }) => ({ index, fade_time: lampAt(root, index)?.state.fade ?? 0 }),
  301: (root, { u, group_id, group_devs }) => {
    netOf(root).groups[Number(group_id)] = new Set(group_devs as number[]);
    return { u, group_id, group_devs, result: 1 };
  },
  302: (root, { group_id }) => ({
    group_id,
    group_devs: [...(netOf(root).groups[Number(group_id)] ?? [])],
  }),
};

/** Somebody presses the button that every driver has. */
function press(root: Lamp) {
  root.state.isOn = !root.state.isOn;
  const relay_stt = bit(netOf(root).isPowered);
  root.report(0, { action: root.state.isOn ? 1 : 2, act_id: 3, relay_stt, result: 1 });
}

const ledModel = (kind: string, more: Partial<Model<LampState>> = {}): Model<LampState> => ({
  kind,
  type: 'switch',
  version: 241105,
  state: () => ({
    isOn: false,
    brightness: 60,
    warmth: 40,
    type: 0,
    swap: 0,
    fade: 0,
    powerOn: 0,
    remotes: [],
  }),
  value: ({ isOn }) => (isOn ? 'on' : 'off'),
  answers,
  events: { press },
  ...more,
});

export const ledDriver = ledModel('dled');

/** ms in which it finds a lamp */
const FINDS = 700;
/** Commands the lamps of a DALI line, which it has to look for first. */
export const daliMaster = ledModel('m_dali', {
  answers: {
    ...answers,
    *5(master, { u }) {
      const { line, lamps } = netOf(master);
      master.report(5, { u, result: 1 });
      for (const [idx, lamp] of line) {
        yield FINDS;
        lamps.set(idx, lamp);
        master.report(8, { u, root_id: lamp.id, idx });
      }
      yield FINDS;
      master.report(7, { u, ls_index: [...line.keys()] });
      return undefined;
    },
  },
});
