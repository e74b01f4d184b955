import type { Frame, Model } from './device';

export interface Air {
  brand: number;
  power: number;
  temp: number;
  mode: number;
  fan: number;
}

export interface IrHubState {
  /** what stands in the room and obeys its infrared codes, by brand */
  airs: Air[];
  /** it waits for somebody to press a key in front of it: to find out the brand, or to learn the key */
  isListening: boolean;
  isLearning: boolean;
  /** the learned and raw codes that it has sent, newest last */
  sent: unknown[];
}
type Hub = { state: IrHubState };

const CONTROL = 1;
const LEARNED = 3;
const STATUS = 10;
const FOUND_BRAND = 17;

/** Sets an air-conditioner; brands above 90 are unknown to the hub. */
function set({ state }: Hub, frame: Frame) {
  const { brand, power, temp, mode, fan } = frame as unknown as Air;
  if (frame.type === 2) {
    state.sent.push(frame.data);
    return { result: 1 };
  }
  if (brand > 90) return { err: 'not support brand' };
  const known = state.airs.find((air) => air.brand === brand);
  const air = { brand, power, temp, mode, fan };
  if (known) Object.assign(known, air);
  else state.airs.push(air);
  return { ...air, result: 1 };
}

/** It does as it is told, and says nothing. */
const become =
  (change: Partial<IrHubState>) =>
  ({ state }: Hub) =>
    void Object.assign(state, change);

export const newIrHub = (): IrHubState => ({
  ...{ airs: [], sent: [] },
  ...{ isListening: false, isLearning: false },
});

/** What all that send for infrared remotes have in common. */
export const infrared = <S extends IrHubState>(): Required<
  Pick<Model<S>, 'answers' | 'events'>
> => ({
  answers: {
    [CONTROL]: set,
    2: become({ isLearning: true }),
    4: become({ isLearning: false }),
    15: become({ isListening: true }),
    16: become({ isListening: false }),
  },
  events: {
    /** Somebody presses a key of any other old remote; its code is a text. */
    key: (hub, code) => {
      if (hub.state.isLearning) hub.report(LEARNED, { data: code });
    },
    /** Somebody presses a key of an air-conditioner's own remote. */
    remote: (hub, pressed) => {
      const air = pressed as Air;
      if (hub.state.isListening) return hub.report(FOUND_BRAND, { brand: air.brand });
      set(hub, { ...air });
      hub.report(STATUS, { ...air });
    },
  },
});

const { answers, events } = infrared<IrHubState>();
export const irHub: Model<IrHubState> = {
  kind: 'irwifi2',
  type: 'irwifi2',
  version: 230601,
  state: newIrHub,
  value: () => '',
  answers: { ...answers, 105: () => ({ streng: -52, ssid: 'Home', ver: 230601 }) },
  events,
};

/** A remote has no life of its own: its hub speaks for it. */
export const irRemote: Model<object> = {
  kind: 'irchild2',
  type: 'irchild2',
  version: 0,
  state: () => ({}),
  value: () => '',
  answers: {},
};
