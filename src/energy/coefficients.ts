import { ROOT_TYPE_ATM_WIFI_V3 } from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { FunctionCustom } from '../device/FunctionCustom';
import { ATMCmd, ElMeterCmd } from './commands';
import type { EnergyCurrentInfo } from './readings';

// By these whole numbers staff correct what a device measures. They are in thousandths, except `vol_coef` and `cur_coef`.

export const ALPHA_DEFAULT = 1000;
/** Outside of it a device would protect nobody from too much power. */
const ALPHA = { min: 800, max: 1200 };

export interface Coefficient {
  /** as the device reports it */
  name: 'alpha' | 'vol_coef' | 'cur_coef';
  title: string;
  command: (device: DeviceRecord, value: number) => string;
}

const alpha: Coefficient = {
  name: 'alpha',
  title: 'Hệ số công suất (alpha)',
  command: ({ root_type: kind }, value) =>
    FunctionCustom.isTypeATM(kind)
      ? ATMCmd.getCmdSendHSCalib(value, true, kind)
      : ElMeterCmd.getCmdSendHSCalibW(value, true, kind),
};
const ofMeters: Coefficient[] = [
  alpha,
  {
    name: 'vol_coef',
    title: 'Hệ số điện áp (vol_coef)',
    command: ({ root_type }, value) => ElMeterCmd.getCmdSendHSCalibV(value, true, root_type),
  },
  {
    name: 'cur_coef',
    title: 'Hệ số dòng điện (cur_coef)',
    command: ({ root_type }, value) => ElMeterCmd.getCmdSendHSCalibA(value, true, root_type),
  },
];
export const coefficientsOf = ({ root_type }: DeviceRecord) =>
  FunctionCustom.isTypeATM(root_type) ? [alpha] : ofMeters;

/** Why a typed value cannot be sent. */
export function faultOf(
  { name }: Coefficient,
  text: string,
  reading?: EnergyCurrentInfo,
): string | undefined {
  const value = Number.parseInt(text, 10);
  if (!(value >= 1)) return 'Hệ số nằm trong khoảng > 1';
  if (name === 'alpha' && (value < ALPHA.min || value > ALPHA.max))
    return `Hệ số nằm trong khoảng ${ALPHA.min} - ${ALPHA.max}`;
  return value === (reading?.[name] ?? 0) ? 'Hệ số mới phải khác hệ số cũ' : undefined;
}

/** The line by which leaks are worked out, or why it cannot be sent. Only the newest breaker knows one that falls. */
export function lineOf({ root_type }: DeviceRecord, texts: [a: string, b: string]) {
  const isV3 = root_type === ROOT_TYPE_ATM_WIFI_V3;
  const [a = Number.NaN, b = Number.NaN] = texts.map((text) =>
    isV3 && !/^-?\d+$/.test(text.trim()) ? Number.NaN : Number.parseInt(text, 10),
  );
  const isGood = (value: number) => (isV3 ? !Number.isNaN(value) : value >= 1);
  if (isGood(a) && isGood(b)) return { a, b };
  return isV3 ? 'Hệ số a và b nhập phải là số!' : 'Hệ số nằm trong khoảng > 1';
}
