import type { Device, Model } from './device';
import { infoOf, type SwitchState, switchModel } from './switches';

interface LightState extends SwitchState {
  /** percent */
  brightness: number;
  warmth: number;
}

const plain = switchModel('fenarled') as unknown as Model<LightState>;

/** A panel light of a partner. It does not answer when its light is set; it tells when it is asked. */
export const partnerLight: Model<LightState> = {
  ...plain,
  state: (channels) => ({ ...plain.state(channels), brightness: 60, warmth: 30 }),
  answers: {
    ...plain.answers,
    105: (device) => ({
      ...infoOf(device as unknown as Device<SwitchState>),
      pcnlight: device.state.brightness,
      hlight: device.state.warmth,
    }),
    200: ({ state }, { value }) => {
      state.brightness = Number(value);
      return undefined;
    },
    201: ({ state }, { value }) => {
      state.warmth = Number(value);
      return undefined;
    },
  },
};
