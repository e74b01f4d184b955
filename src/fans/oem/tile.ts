import {
  FAN_OEM_AUTO_MODE,
  FAN_OEM_BUTTON_MODE,
  FAN_OEM_FRESH_AIR_MODE,
  FAN_OEM_PERCENT_MODE,
  FAN_OEM_TURN_OFF_MODE,
} from '../../app/constants/fans';
import { ROOT_TYPE_FAN_OEM_DC } from '../../app/constants/kinds';
import { equalVal, isTextEmpty } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { SvgRegistry } from '../../components/pictures/SvgRegistry';
import type { DeviceTile, TileMark } from '../../device/family/family';
import { checkOnline } from '../../device/records/DeviceStatus';
import { speedText, stateOf } from './state';

/** Returns no mark if the text is empty. */
const value = (text: unknown): TileMark[] => (isTextEmpty(text) ? [] : [{ text: String(text) }]);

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

export const fanTile: DeviceTile = {
  isOn: isFanRunning,
  statusText: (fan) => (checkOnline(fan) ? speedText(stateOf(fan)) : undefined),
  corner: ({ mode, swing }) =>
    Number(mode)
      ? {
          drawing: SvgRegistry.fanOEM.swing,
          tone: equalVal(swing, 1) ? 'accent' : 'quiet',
          label: translate(equalVal(swing, 1) ? 'tile.swinging' : 'tile.notSwinging'),
        }
      : undefined,
  marks: (device) => [...fanMode(device), ...fanLamp(device)],
};
