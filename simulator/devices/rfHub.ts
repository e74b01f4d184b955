import type { Answer, Model } from './device';

interface Sound {
  volume: number;
  music: number;
  led: number;
}

export interface RfHubState {
  silent: number;
  /** how it sounds for each radio device, by its serial */
  sounds: Map<number, Sound>;
  /** it waits for somebody to press a key of a radio remote */
  isLearning: boolean;
  /** the codes of such keys that it has sent, newest last */
  sent: unknown[];
  /** of the hubs with which it works together; 0 for none */
  team: number;
  /** how often one of its radio devices has called for help */
  calls: number;
}

const usual: Sound = { volume: 7, music: 3, led: 1 };

const tellSound: Answer<RfHubState> = ({ state }, { sn, type }) => ({
  ...{ sn, type },
  ...(state.sounds.get(Number(sn)) ?? usual),
});

/** smoke, an SOS */
const CALLS = [400, 410];

/** Hears radio devices, and speaks for them. */
export const rfHub: Model<RfHubState> = {
  kind: 'hsrf',
  type: 'hsrf',
  version: 18,
  state: () => ({ silent: 0, sounds: new Map(), isLearning: false, sent: [], team: 0, calls: 0 }),
  value: () => 'on',
  answers: {
    105: ({ state, model }) => ({ ver: model.version, streng: -49, silent: state.silent }),
    201: (_, { sn, type, u }) => ({ sn, type, u, result: 1 }),
    202: (_, { sn, u }) => ({ sn, u, result: 1 }),
    203: () => ({}),
    300: ({ state }, { groupId, u }) => {
      state.team = Number(groupId);
      return { groupId, u, result: 1 };
    },
    301: ({ state }, { groupId, u }) => {
      if (state.team === Number(groupId)) state.team = 0;
      return { groupId, u, result: 1 };
    },
    302: ({ state }, { u }) => ({ groupId: state.team, u }),
    460(device, frame) {
      const { sn, volume, music, led } = frame;
      const sound = { volume: Number(volume), music: Number(music), led: Number(led) };
      device.state.sounds.set(Number(sn), sound);
      return tellSound(device, frame);
    },
    462: tellSound,
    470: ({ state }, { u }) => {
      state.isLearning = true;
      return { u };
    },
    471: ({ state }, { data, u }) => {
      state.sent.push(data);
      return { u, result: 1 };
    },
    480: ({ state }, { silent, u }) => {
      state.silent = Number(silent);
      return { silent, u };
    },
  },
  events: {
    /** Somebody presses a key of a radio remote; its code is a text. */
    key: (device, code) => {
      if (!device.state.isLearning) return;
      device.state.isLearning = false;
      device.report(470, { data: code });
    },
    /** One of its radio devices says something: smoke 400, an SOS 410, a door 420, a low battery 461. */
    hear(device, told) {
      const { code, ...members } = told as { code: number; sn: number; value?: number };
      if (CALLS.includes(code) && members.value) device.state.calls++;
      device.report(code, members);
    },
  },
};

export interface RfChildState {
  /** it calls, is open, sees somebody: the last that its hub has passed on */
  isOn: boolean;
}

/** A radio device. It has no network of its own, so it answers nobody. */
export const rfChild = (kind: string): Model<RfChildState> => ({
  kind,
  type: kind,
  frameKey: 'hsrf',
  version: 1,
  state: () => ({ isOn: false }),
  value: ({ isOn }) => (isOn ? 'on' : 'off'),
  answers: {},
});
