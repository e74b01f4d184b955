import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { getTypeDoor, TYPE_DOOR_ADVANCED, TYPE_DOOR_NONE } from '../device/helpers/doors';

/** A door tells where it is once its height was measured. */
export const knowsItsPlace = (door: DeviceRecord) => getTypeDoor(door) !== TYPE_DOOR_NONE;

/** Percent; above 100 stands for unknown. */
export const percentOf = ({ percent }: DeviceRecord) => Math.min(Number(percent) || 0, 100);

/** How far its slats are apart, in percent: some doors can be down and still let light and air through. */
export const slotOf = (door: DeviceRecord) => {
  const slot = Number(door.pcnslot) || 0;
  return getTypeDoor(door) === TYPE_DOOR_ADVANCED && slot <= 100 ? slot : 0;
};

/** Where a door is, in words. */
export function positionText(door: DeviceRecord): string {
  if (!knowsItsPlace(door)) return translate('door.stateUnknown');
  const percent = percentOf(door);
  if (percent === 100) return translate('door.stateOpen');
  if (percent > 0) return translate('door.statePercent', { percent });
  return translate(slotOf(door) > 0 ? 'door.stateSlats' : 'door.stateClosed');
}
