import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { GateCmd } from '../GateCmd';

const { VAL_SATE_SENSOR_OPEN_ALL, VAL_SATE_SENSOR_CLOSE_ALL, VAL_SATE_SENSOR_NONE } = GateCmd;
/** Positions that the end sensors can report. */
const states = new Map([
  [VAL_SATE_SENSOR_OPEN_ALL, { percent: 100, text: 'gate.openAll' }],
  [VAL_SATE_SENSOR_CLOSE_ALL, { percent: 0, text: 'gate.closeAll' }],
  [VAL_SATE_SENSOR_NONE, { percent: 60, text: 'gate.gatePartiallyOpen' }],
] as const);

export function getTextStateSensorVelto({ stateSensor }: Pick<DeviceRecord, 'stateSensor'>) {
  const state = states.get(Number(stateSensor ?? Number.NaN) as 1);
  return {
    percent: state?.percent ?? 0,
    text: translate(state?.text ?? 'blind.positionUnknown'),
  };
}
