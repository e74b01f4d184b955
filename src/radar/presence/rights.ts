import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { checkOnline } from '../../device/DeviceStatus';
import { maySet } from '../../device/maySet';
import { isUserAdmin } from '../../device/rights';

/** Staff set radars in the houses of customers. */
export const maySetRadar = (radar: DeviceRecord) => isUserAdmin(currentUser()) || maySet(radar);

/** The same for what the radar itself keeps: it has to be online. */
export function mayTellRadar(radar: DeviceRecord): boolean {
  if (!maySetRadar(radar)) return false;
  if (checkOnline(radar)) return true;
  flashMessageShowError(translate('lostConnect'));
  return false;
}
