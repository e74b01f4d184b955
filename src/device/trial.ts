import { equalVal } from '../app/helpers/values';
import type { Load } from '../app/load';
import type { RouteTaking } from '../app/navigation/routes';
import type { DeviceRecord, Numeric } from '../app/records';
import type { Frame } from './family';

/** How a screen is opened on which staff check, calibrate or release a device of the factory's account. */
export interface OnTrial {
  /** It stands in no room: the record comes along. */
  deviceTest: DeviceRecord;
}
export type TrialScreen = RouteTaking<OnTrial>;

/** What staff do with a device before it is sold, where that is more than to label, update and release it. */
export interface DeviceTrial {
  /** why it is not ready for the next step, in words */
  fault?: (device: DeviceRecord) => string | undefined;
  /** The screen of its check; without one its list leads to the last station at once. */
  screen?: (device: DeviceRecord) => TrialScreen | undefined;
  /** Opens the check, where a screen that takes the usual values is not all. */
  open?: (device: DeviceRecord) => void;
  /** What a tap in the list does. False where it switches the device, as with all others. */
  press?: (device: DeviceRecord) => boolean;
  /** what is tried on the last station, above the label */
  panel?: Load<{ device: DeviceRecord }>;
}

/** What a device without buttons on its face has found at its check. */
interface SelfTest {
  /** 1: it may have its final firmware */
  status?: Numeric;
  /** dBm */
  calibRssi?: Numeric;
  /** how often its button was pressed */
  count?: Numeric;
  err_btn?: Numeric;
  calibPin?: Numeric;
  /** °C */
  temper?: Numeric;
  /** s; grows while its clock runs */
  time?: Numeric;
}

declare module '../app/records' {
  interface DeviceRecord {
    // What it has found at its check in the factory. 1 stands for passed.
    isCalibDevice?: boolean;
    /** what its clock shows, as "14:05:09 3/6/2026" */
    calibTime?: string;
    /** dBm */
    calibRssi?: Numeric;
    /** the battery of its clock */
    calibPin?: Numeric;
    calibBtn?: Numeric;
    calibSensor?: Numeric;
    /** the protection against electric shock */
    calibErrorLeak?: Numeric;
    /** per channel the action that it has followed last: 2n - 1 for on, 2n for off */
    calibStateBtn?: number[];
    /** the same of curtains and bathroom controllers */
    calibInfo?: SelfTest;
  }
}

export const hasPassed = (flag: unknown) => equalVal(flag, 1);

/** What a switch reports of its own check; a kind that has no part leaves its result out. */
export const selfTestOf = (frame: Frame): Partial<DeviceRecord> => ({
  isCalibDevice: true,
  calibTime: frame.time as string | undefined,
  calibRssi: frame.rssi as Numeric | undefined,
  calibPin: frame.err_rtc_pin as Numeric | undefined,
  calibBtn: frame.err_btn as Numeric | undefined,
  calibSensor: frame.err_ss as Numeric | undefined,
  calibErrorLeak: frame.err_leak as Numeric | undefined,
  calibStateBtn: Array.isArray(frame.ps) ? frame.ps.map(Number) : undefined,
});

export const selfTestInfoOf = ({ rssi, err_rtc_pin, ...frame }: Frame): Partial<DeviceRecord> => {
  const { status, count, err_btn, temper, time } = frame as SelfTest;
  return {
    calibInfo: {
      ...{ status, count, err_btn, temper, time },
      calibRssi: rssi as Numeric | undefined,
      calibPin: err_rtc_pin as Numeric | undefined,
    },
  };
};
