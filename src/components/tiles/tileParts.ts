import { TYPE_SWITCH } from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { onPressDevice } from '../../device/control';
import { checkOnline } from '../../device/DeviceStatus';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { DeviceTile, TileMark } from '../../device/family';
import { isOf } from '../../device/kinds';
import { isSwitchTurnOn } from '../../device/state';

declare module '../../app/records' {
  interface DeviceRecord {
    /** motion sensors: 1 by day, else by night; fans: see `constants/fans.ts` */
    mode?: Numeric;
    level?: Numeric;
    pcn?: Numeric;
    lamp?: Numeric;
    swing?: Numeric;
    smoke?: Numeric;
    /** 1 while a radio sensor's battery is low */
    vlow?: Numeric;
    warning?: Numeric;
    /** pumps: 1 while the floats decide; `p1` is the level of the first float, 0 to 4 */
    buoyState?: Numeric;
    buoyMode?: Numeric;
    p1?: Numeric;
  }
}

const isRelay = ({ type }: DeviceRecord) => type === TYPE_SWITCH;
const isOne = (value: unknown) => equalVal(value, 1);

/** A tap opens the device's screen; its own switch commands it. */
const ownSwitch = (device: DeviceRecord) => ({
  isOn: isSwitchTurnOn(device),
  onPress: () => onPressDevice(device),
});

/** What can be switched on its own page only: no switch that would not switch. */
export const opensPage = (): TileMark => ({ icon: 'chevron-right', tone: 'quiet' });

/** A sensor with a relay, which is a record of its own. */
export const withRelay: DeviceTile = {
  isOn: (device) => isRelay(device) && isSwitchTurnOn(device),
  statusText: (device) => (isRelay(device) ? undefined : translate('online')),
  corner: (device) => (isRelay(device) ? ownSwitch(device) : undefined),
};

const isMotionSensor = isOf('motionSensor');
const hasDayMode = ({ root_type: kind, type }: DeviceRecord) =>
  isMotionSensor(kind) || (FunctionCustom.isThief(kind) && type === kind);

/** The mode of a sensor that behaves in one way by day and in another by night. */
export function dayOrNight(device: DeviceRecord): TileMark[] {
  if (!hasDayMode(device)) return [];
  const mode = isOne(device.mode)
    ? { icon: 'white-balance-sunny', label: translate('tile.dayMode') }
    : { icon: 'moon-waning-crescent', label: translate('tile.nightMode') };
  return [{ ...mode, tone: checkOnline(device) ? 'accent' : 'quiet' }];
}
