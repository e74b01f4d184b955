import { slice } from '../app/slice';

const doorInitial = { isDoneAnimation: false, errorAddRemoteDoor: null as string | null };
export const doorReducer = slice(doorInitial, {});

const gateRfInitial = { gateRfId: null as string | null };
export const GateRfReducer = slice(gateRfInitial, {});

declare module '../app/store' {
  interface RootState {
    door: typeof doorInitial;
    gateRf: typeof gateRfInitial;
  }
}
