import type { Model } from './device';

/** Settings of the relay of a sensor, which is its second channel. */
export interface RelayState {
  /** After a power failure: 0 restore the last state, 1 on, 2 off. */
  powerOn: number;
  /** Seconds after which the relay turns off automatically; 0 if it doesn't. */
  pulse: number;
}

export const newRelay = (): RelayState => ({ powerOn: 0, pulse: 0 });

export const relayAnswers: Model<RelayState>['answers'] = {
  // 3 to 5, because codes 0 to 2 are for the first channel.
  121: ({ state }, { po }) => {
    state.powerOn = Number(po) % 3;
    return { po };
  },
  130: ({ state }, { index, time, mode }) => {
    state.pulse = Number(time);
    return { index, time, mode };
  },
  131: ({ state }, { index }) => ({ index, time: state.pulse, mode: 0 }),
};
