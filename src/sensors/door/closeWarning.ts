import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { rootExtraOf } from '../../device/rootExtra';

/** Seconds for which the door may stand open before somebody is warned; 0 for ever. */
export const closeWarningOf = (sensor: DeviceRecord): number =>
  Number(rootExtraOf(sensor).timeout_close_door) || 0;

export function closeWarningText(delay: number): string {
  const minute = Math.floor(delay / 60);
  const second = delay % 60;
  if (minute > 0) return translate('ocsSensor.warningCloseDoorMessage', { minute, second });
  if (second > 0) return translate('ocsSensor.warningCloseDoorMessageWithoutMinute', { second });
  return translate('off');
}
