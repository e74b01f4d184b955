import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { put, slice } from '../app/slice';
import type { RadarReadings } from './presence/readings';

/** A gate whose end sensors are tested, with the levels that they last told. */
export type TestedGate = DeviceRecord & { gate_sensor_1?: number; gate_sensor_2?: number };

/** Readings that come several times a second: they stay out of the records, which are stored. */
const calibInitial = {
  /** by the id of the radar */
  rada: {} as Record<Id, RadarReadings>,
  touch_gate: null as TestedGate | null,
};
export const CalibReducer = slice(calibInitial, {
  SET_RADA_CALIB: (state, { rada }: ReturnType<typeof setRadaCalibAction>) => ({
    ...state,
    rada: { ...state.rada, [rada.id]: { ...state.rada[rada.id], ...rada } },
  }),
  SET_TOUCH_GATE_CALIB: put('touch_gate'),
  UPDATE_TOUCH_GATE_CALIB: (state, { data }: ReturnType<typeof updateTouchGateCalibAction>) => {
    const { touch_gate } = state;
    if (!touch_gate || !equalVal(touch_gate.id, data.id)) return state;
    return { ...state, touch_gate: { ...touch_gate, ...data } };
  },
});
/** What a radar measures now; what it has told before and leaves out stays. */
export const setRadaCalibAction = (rada: RadarReadings & { id: Id }) => ({
  type: 'SET_RADA_CALIB',
  rada,
});
export const setTouchGateCalibAction = (data: DeviceRecord) => ({
  type: 'SET_TOUCH_GATE_CALIB',
  data,
});
export const updateTouchGateCalibAction = (
  data: Pick<TestedGate, 'id' | 'gate_sensor_1' | 'gate_sensor_2'>,
) => ({ type: 'UPDATE_TOUCH_GATE_CALIB', data });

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
    calib: typeof calibInitial;
    wcMode: typeof wcModeInitial;
  }
}
