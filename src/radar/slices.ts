import { put, slice } from '../app/slice';

/** The link of a bathroom switch with a radar, while it is being made. */
const wcModeInitial = { isConnected: null as unknown, isLoadData: false };
export const wcModeReducer = slice(wcModeInitial, {
  IS_CONNECT_RADA: put('isConnected'),
  IS_LOAD_DATA: put('isLoadData'),
});
export const setConnectRadaWCMode = (data: unknown) => ({ type: 'IS_CONNECT_RADA', data });
export const setLoadDataWCMode = (data: boolean) => ({ type: 'IS_LOAD_DATA', data });

declare module '../app/store' {
  interface RootState {
    wcMode: typeof wcModeInitial;
  }
}
