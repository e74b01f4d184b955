import { put, slice } from '../app/slice';

const gateInitial = {
  /** a gate runs its wings to find out where they end */
  searching: false,
  searchDone: false,
  /** id of that gate */
  gateId: undefined as string | undefined,
};
export const gateReducer = slice(gateInitial, {
  SET_SEARCHING_GATE: (state, { data, id }: ReturnType<typeof setGateSearching>) => ({
    ...state,
    searching: data,
    gateId: id ?? state.gateId,
  }),
  SET_SEARCHING_DONE: put('searchDone'),
});
export const setGateSearching = (data: boolean, id?: string) => ({
  type: 'SET_SEARCHING_GATE',
  data,
  id,
});
export const setGateSearchDone = (data: boolean) => ({ type: 'SET_SEARCHING_DONE', data });

declare module '../app/store' {
  interface RootState {
    gate: typeof gateInitial;
  }
}
