import { confirm } from '../../app/alert';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentHouse, currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { askDevice } from '../../device/ask';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
import { getDeviceListByRootID } from '../../device/lookup';
import { createIdForHsRfChild } from '../../device/radio/serials';
import type { RfSerialEntry } from '../../device/radio/slices';
import { addDeviceRootWithData, deleteDeviceRoot } from '../../device/requests';

/** ms */
const PATIENCE = 7000;

/** Tells the hub to listen to the device; true when it agrees. */
const tellHub = (hub: DeviceRecord, { id, type }: RfSerialEntry) =>
  askDevice({ device: hub, command: HsrfCmd.cmdAddDeviceNearby(hub, id, type), timeout: PATIENCE })
    .then(({ result }) => equalVal(result as number, 1))
    .catch(() => false);

async function join(hub: DeviceRecord, child: RfSerialEntry): Promise<boolean> {
  while (!(await tellHub(hub, child))) {
    const isAgain = await confirm({
      title: translate('RFcenter.hubSilent'),
      message: translate('RFcenter.hubSilentHint', { name: hub.name }),
      ok: translate('retry'),
      cancel: translate('cancel'),
    });
    if (!isAgain) return false;
  }
  return true;
}

/**
 * Brings a radio device into the house, behind one of its hubs. Gives the records that have no names yet: none for a
 * device that was there before, and now has one hub more. Null when the server or the hub did not take it.
 */
export async function addToHub(
  hub: DeviceRecord,
  child: RfSerialEntry,
): Promise<DeviceRecord[] | null> {
  const root_id = createIdForHsRfChild(child.id);
  const [known] = getDeviceListByRootID(root_id);
  try {
    const { data } = await addDeviceRootWithData({
      ...{ root_id, rf_root: hub.root_id, type: 'rf', name: known?.name ?? child.id },
      ...{ home_id: currentHouse()?.id ?? '', data_extra: '' },
    });
    if (await join(hub, child))
      return known
        ? []
        : (data ?? []).map((record) => ({ ...record, name: String(child.type_name) }));
    // Without a hub that hears it, a new one would stand in the house for nothing.
    if (!known) await deleteDeviceRoot(currentUser()?.id ?? '', root_id);
  } catch (error) {
    flashMessageShowError(error);
  }
  return null;
}
