import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../../app/records';
import { put, slice } from '../../app/slice';

/** Levels of the nine zones in front of a radar, the nearest first: what it measures, and what it takes for a person. */
export interface ZoneLevels {
  /** of somebody who sits or stands still */
  cur_sta?: number[];
  set_sta?: number[];
  /** of somebody who moves */
  cur_mov?: number[];
  set_mov?: number[];
}

/** What a radar tells while somebody watches it. */
export interface RadarReadings {
  lux?: Numeric;
  /** its newest reading */
  debug12?: ZoneLevels;
  /** its last decision, with what led to it: `value` 1 means that somebody is there */
  debug19?: ZoneLevels & { value?: Numeric; reason?: unknown };
}

/** A gate whose end sensors are tested, with the levels that they last told. */
type TestedGate = DeviceRecord & { gate_sensor_1?: number; gate_sensor_2?: number };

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

declare module '../../app/store' {
  interface RootState {
    calib: typeof calibInitial;
  }
}
