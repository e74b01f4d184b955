import { put, slice } from '../../app/slice';
import type { Thunk } from '../../app/store';

/** What a device with a SIM card reports when it leaves production. */
export interface SimTestResult {
  ccid: string;
  streng: number;
  /** sort of network */
  net: number;
  /** code of the mobile operator */
  operator: number;
}
const TestSimsInitial = { data: [] as SimTestResult[] };
export const TestSimReducer = slice(TestSimsInitial, {
  SET_LIST_DEVICE_SIM_TEST: put('data'),
  RESET_LIST_DEVICE_SIM_TEST: () => TestSimsInitial,
});

/** The newest report of a card takes the place of the one before. */
export const setListDeviceSimTest =
  (report: SimTestResult): Thunk =>
  (dispatch, getState) => {
    const { data } = getState().TestSims;
    const isKnown = data.some(({ ccid }) => ccid === report.ccid);
    dispatch({
      type: 'SET_LIST_DEVICE_SIM_TEST',
      data: isKnown
        ? data.map((one) => (one.ccid === report.ccid ? report : one))
        : [...data, report],
    });
  };
export const resetListDeviceSimTest = () => ({ type: 'RESET_LIST_DEVICE_SIM_TEST' });

declare module '../../app/store' {
  interface RootState {
    TestSims: typeof TestSimsInitial;
  }
}
