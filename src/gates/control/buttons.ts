import type { DeviceRecord, Numeric } from '../../app/records';
import { extraOf } from '../../device/extraOf';

/** A button of a gate's remote, which the gate itself can press. The server keeps the list. */
export interface GateButtonInfo {
  /** its number, from 1 */
  id: Numeric;
  name: string;
  isHidden?: boolean;
  /** ms for which it is held, as the gate has told */
  timeClickMode?: number;
}

export function buttonsOf(gate: DeviceRecord): GateButtonInfo[] {
  const { gate_info } = extraOf(gate);
  return Array.isArray(gate_info) ? gate_info : [];
}

/** Gates count presses and releases: button n is pressed with 2n - 1. */
export const calculatorValue = (index: number, number: number) => number * 2 - ((index + 1) % 2);
export const calculatorIndexToValue = (value: number) => (value + 1) / 2;
