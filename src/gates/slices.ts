import { slice } from '../app/slice';

const blindStateInitial = { loading: false };
export const blindReducer = slice(blindStateInitial, {});

const gateInitial = { searching: false, searchDone: false };
export const gateReducer = slice(gateInitial, {});

declare module '../app/store' {
  interface RootState {
    blindState: typeof blindStateInitial;
    gate: typeof gateInitial;
  }
}
