import { put, slice } from '../app/slice';

/** `gateRfId`: the remote that a gate has just learned, until it has a name */
const gateRfInitial = { gateRfId: null as string | null };
export const GateRfReducer = slice(gateRfInitial, { SET_GATE_RF: put('gateRfId') });

export const setGateRf = (data: string | null) => ({ type: 'SET_GATE_RF', data });

declare module '../app/store' {
  interface RootState {
    gateRf: typeof gateRfInitial;
  }
}
