import { put, slice } from '../app/slice';

const blindStateInitial = {
  /** a curtain measures its rail again, and its result is awaited */
  loading: false,
};
export const blindReducer = slice(blindStateInitial, {
  SET_LOADING_BLIND: put('loading', 'loading'),
});
export const setLoadingBlind = (loading: boolean) => ({ type: 'SET_LOADING_BLIND', loading });

const gateInitial = { searching: false, searchDone: false };
export const gateReducer = slice(gateInitial, {});

declare module '../app/store' {
  interface RootState {
    blindState: typeof blindStateInitial;
    gate: typeof gateInitial;
  }
}
