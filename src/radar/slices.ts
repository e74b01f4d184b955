import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { put, slice } from '../app/slice';

/** A gate whose end sensors are tested, with the levels that they last told. */
export type TestedGate = DeviceRecord & { gate_sensor_1?: number; gate_sensor_2?: number };

const calibInitial = { rada: [] as DeviceRecord[], touch_gate: null as TestedGate | null };
export const CalibReducer = slice(calibInitial, {
  SET_TOUCH_GATE_CALIB: put('touch_gate'),
  UPDATE_TOUCH_GATE_CALIB: (state, { data }: ReturnType<typeof updateTouchGateCalibAction>) => {
    const { touch_gate } = state;
    if (!touch_gate || !equalVal(touch_gate.id, data.id)) return state;
    return { ...state, touch_gate: { ...touch_gate, ...data } };
  },
});
export const setTouchGateCalibAction = (data: DeviceRecord) => ({
  type: 'SET_TOUCH_GATE_CALIB',
  data,
});
export const updateTouchGateCalibAction = (
  data: Pick<TestedGate, 'id' | 'gate_sensor_1' | 'gate_sensor_2'>,
) => ({ type: 'UPDATE_TOUCH_GATE_CALIB', data });

const wcModeInitial = { isConnected: null as unknown, isLoadData: false };
export const wcModeReducer = slice(wcModeInitial, {});

declare module '../app/store' {
  interface RootState {
    calib: typeof calibInitial;
    wcMode: typeof wcModeInitial;
  }
}
