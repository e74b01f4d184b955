import { put, slice } from '../app/slice';

const doorInitial = { isDoneAnimation: false, errorAddRemoteDoor: null as string | null };
export const doorReducer = slice(doorInitial, {
  KEY_DONE_ANIMATION_HOUSE: put('isDoneAnimation'),
  KEY_SET_TEXT_ERROR_REMOTE_DOOR: put('errorAddRemoteDoor'),
});

/** `gateRfId`: the remote that a gate has just learned, until it has a name */
const gateRfInitial = { gateRfId: null as string | null };
export const GateRfReducer = slice(gateRfInitial, { SET_GATE_RF: put('gateRfId') });

export const setIsDoneAnimationHouse = (data: boolean) => ({
  type: 'KEY_DONE_ANIMATION_HOUSE',
  data,
});
export const setTextErrorRemoteDoor = (data: string | null) => ({
  type: 'KEY_SET_TEXT_ERROR_REMOTE_DOOR',
  data,
});
export const setGateRf = (data: string | null) => ({ type: 'SET_GATE_RF', data });

declare module '../app/store' {
  interface RootState {
    door: typeof doorInitial;
    gateRf: typeof gateRfInitial;
  }
}
