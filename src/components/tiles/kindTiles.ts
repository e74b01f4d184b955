import {
  FAN_OEM_AUTO_MODE,
  FAN_OEM_BUTTON_MODE,
  FAN_OEM_FRESH_AIR_MODE,
  FAN_OEM_PERCENT_MODE,
  FAN_OEM_TURN_OFF_MODE,
} from '../../app/constants/fans';
import {
  ROOT_TYPE_FAN_OEM_DC,
  ROOT_TYPE_THIEF,
  ROOT_TYPE_VORN_MOS,
  ROOT_TYPE_VORN_MOS_V2,
  TYPE_SWITCH,
} from '../../app/constants/kinds';
import { equalVal, isTextEmpty } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { onPressDevice } from '../../device/control';
import { checkOnline } from '../../device/DeviceStatus';
import { FunctionCustom } from '../../device/FunctionCustom';
import { type DeviceTile, familyOf, type TileMark } from '../../device/family';
import { isSwitchTurnOn, switchCorner } from '../../device/state';
import { ImageRegistry } from '../pictures/ImageRegistry';
import { SvgRegistry } from '../pictures/SvgRegistry';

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

/** One mark, or none without a text. */
const value = (text: unknown): TileMark[] => (isTextEmpty(text) ? [] : [{ text: String(text) }]);

/** A tap opens the device's screen; its own switch commands it. */
const ownSwitch = (device: DeviceRecord) => ({
  isOn: isSwitchTurnOn(device),
  onPress: () => onPressDevice(device),
});

/** A sensor with a relay, which is a record of its own. */
export const withRelay: DeviceTile = {
  isOn: (device) => isRelay(device) && isSwitchTurnOn(device),
  statusText: (device) => (isRelay(device) ? undefined : translate('online')),
  corner: (device) => (isRelay(device) ? ownSwitch(device) : undefined),
};

const hasDayMode = ({ root_type: kind, type }: DeviceRecord) =>
  kind === ROOT_TYPE_VORN_MOS ||
  kind === ROOT_TYPE_VORN_MOS_V2 ||
  (kind === ROOT_TYPE_THIEF && type === kind);

/** The mode of a sensor that behaves in one way by day and in another by night. */
export function dayOrNight(device: DeviceRecord): TileMark[] {
  if (!hasDayMode(device)) return [];
  const mode = isOne(device.mode)
    ? { icon: 'white-balance-sunny', label: translate('tile.dayMode') }
    : { icon: 'moon-waning-crescent', label: translate('tile.nightMode') };
  return [{ ...mode, tone: checkOnline(device) ? 'accent' : 'quiet' }];
}

const isFanRunning = (device: DeviceRecord) =>
  checkOnline(device) && Number(device.mode ?? FAN_OEM_TURN_OFF_MODE) !== FAN_OEM_TURN_OFF_MODE;

function fanMode(device: DeviceRecord): TileMark[] {
  if (!checkOnline(device)) return [];
  switch (Number(device.mode)) {
    case FAN_OEM_BUTTON_MODE:
      return value(device.level);
    case FAN_OEM_FRESH_AIR_MODE:
      return [{ drawing: ImageRegistry.fanOEM.giothoang, label: translate('tile.naturalWind') }];
    case FAN_OEM_PERCENT_MODE:
      return Number(device.pcn)
        ? value(`${device.pcn}%`)
        : [{ icon: 'power', label: translate('off') }];
    case FAN_OEM_AUTO_MODE:
      return [{ drawing: SvgRegistry.fanOEM.smartMode, label: translate('tile.auto') }];
    default:
      return [];
  }
}

const { lampLv1, lampLv2, lampLv3 } = ImageRegistry.fanOEM;
function fanLamp({ root_type, lamp }: DeviceRecord): TileMark[] {
  const drawing = [lampLv1, lampLv2, lampLv3][Number(lamp) - 1];
  return drawing && root_type === ROOT_TYPE_FAN_OEM_DC
    ? [{ drawing, label: translate('tile.lamp', { level: lamp }) }]
    : [];
}

const position = ({ percent }: DeviceRecord): string => {
  if (isTextEmpty(percent)) return translate('online');
  return translate(Number(percent) === 0 ? 'closed' : 'opened');
};

/**
 * The tiles of kinds whose family brings none of its own yet, and what a family's tile leaves out. The
 * first line that fits a kind counts.
 */
const kindTiles: [isOfKind: (kind: string) => boolean, tile: DeviceTile][] = [
  [FunctionCustom.isTypeATM, { isOn: isSwitchTurnOn, corner: ownSwitch }],
  [FunctionCustom.isTypeElectricMeter, { isOn: isSwitchTurnOn, corner: ownSwitch }],
  [
    FunctionCustom.isTypeFanOem,
    {
      isOn: isFanRunning,
      corner: ({ mode, swing }) =>
        Number(mode)
          ? {
              drawing: SvgRegistry.fanOEM.swing,
              tone: isOne(swing) ? 'accent' : 'quiet',
              label: translate(isOne(swing) ? 'tile.swings' : 'tile.standsStill'),
            }
          : undefined,
      marks: (device) => [...fanMode(device), ...fanLamp(device)],
    },
  ],
  [FunctionCustom.isTypeDoor, { isOn: ({ percent }) => Number(percent) > 0, statusText: position }],
  [
    FunctionCustom.isTypeBlind,
    { isOn: ({ percent }) => Number(percent) > 0, statusText: position },
  ],
  [
    (kind) => FunctionCustom.isTypeRenderSwitch(kind) || FunctionCustom.isTypeDriverLedRoot(kind),
    { isOn: isSwitchTurnOn, corner: switchCorner },
  ],
];

const known = new Map<string, DeviceTile>();

/** What the tile of a device's kind shows. */
export function tileOf({ root_type: kind }: DeviceRecord): DeviceTile {
  let tile = known.get(kind);
  if (!tile) {
    const common = kindTiles.find(([isOfKind]) => isOfKind(kind))?.[1];
    tile = { ...common, ...familyOf(kind)?.tile };
    known.set(kind, tile);
  }
  return tile;
}
