import {
  BLIND_CLASSIFY_ONE_WINDOW,
  BLIND_DIRECTION_LEFT,
  TYPE_BLIND_SCROLL,
} from '../../app/constants/blinds';
import {
  ROOT_TYPE_BLIND,
  ROOT_TYPE_BLIND_V3,
  ROOT_TYPE_CURTAIN_CONTROLLER,
} from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceMetaEntry, DeviceRecord, Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { extraOf } from '../../device/extraOf';

declare module '../../app/records' {
  interface DeviceRecord {
    /** 0 while the travel of a curtain was never measured */
    has_pcn?: Numeric;
    /** 1 while the motor of a blind turns the other way round */
    reverse?: Numeric;
    /** the same for the buttons of its radio remote */
    reverse_rf?: Numeric;
    /** of the motor: 30, 50 or 90 */
    speed?: Numeric;
    /** 1 while a curtain controller beeps */
    buzz?: Numeric;
    curtain_type?: Numeric;
    /** what the last word about learning a radio remote was: 1 begun, 2 learned, 3 failed */
    processLearnRf?: Numeric;
    blindwifi_classify?: DeviceMetaEntry;
    blindwifi_direction?: DeviceMetaEntry;
  }
  interface DeviceDataExtra {
    /** of the blind that hangs before the same window and is shown with this one */
    id?: string;
    topicpub?: string;
    topicsub?: string;
    name?: string;
    /** the pair was made from this blind */
    isMainBlind?: boolean;
    /** `TYPE_BLIND_SCROLL`: it is rolled up, not drawn aside */
    isScroll?: Numeric;
  }
}

/** the last firmware that takes "open" and "close" as positions only */
const LAST_WITHOUT_OPEN_CLOSE = 210410;
/** the last firmware of the first blinds that has one speed */
const LAST_WITH_ONE_SPEED = 211220;

const versionOf = ({ version }: DeviceRecord) => Number.parseInt(String(version), 10);

export const isSupportReverse = (device: DeviceRecord) =>
  versionOf(device) > LAST_WITHOUT_OPEN_CLOSE;

export const isSupportChangeSpeed = (device: DeviceRecord) =>
  device.root_type === ROOT_TYPE_BLIND_V3 ||
  (device.root_type === ROOT_TYPE_BLIND && versionOf(device) > LAST_WITH_ONE_SPEED);

export const isCurtainController = ({ root_type }: DeviceRecord) =>
  root_type === ROOT_TYPE_CURTAIN_CONTROLLER;

/** Whether the buttons of its radio remote can be swapped. */
export const hasRemoteDirection = (device: DeviceRecord) =>
  device.root_type === ROOT_TYPE_BLIND_V3 || isCurtainController(device);

export const isOneWindowBlind = (device: DeviceRecord | null | undefined) =>
  device?.blindwifi_classify?.value === BLIND_CLASSIFY_ONE_WINDOW;

export const isDirectionLeftBlind = (device: DeviceRecord | null | undefined) =>
  isOneWindowBlind(device) && device?.blindwifi_direction?.value === BLIND_DIRECTION_LEFT;

export const isScrollBlind = (device: DeviceRecord) =>
  equalVal(extraOf(device).isScroll, TYPE_BLIND_SCROLL);

export const isBlindPair = (device: DeviceRecord) => !!extraOf(device).id;

export const blindHasPercent = (percent: unknown) => percent === 0 || !!percent;

/** Blinds never stop quite at their ends: what is almost there is there. */
export function getPercentReal(percent: unknown): number {
  const value = Number(percent);
  if (value >= 95 && value <= 100) return 100;
  return value >= 6 && value <= 94 ? value : 0;
}

/** How far a blind is open, in words. */
export function getBlindOpenText(value: unknown): string {
  const percent = getPercentReal(value);
  if (percent === 0) return translate('blind.blindCloseAll');
  return percent === 100
    ? translate('blind.blindOpenAll')
    : translate('blind.blindOpenPercent', { percent });
}
