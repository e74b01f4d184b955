import { confirm } from '../../app/alert';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentHouse, currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { askDevice } from '../../device/ask';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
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

/**
 * Brings a radio device into the house, behind one of its hubs. Gives its records, which have no names yet; none
 * when the server or the hub did not take it.
 */
export async function addToHub(hub: DeviceRecord, child: RfSerialEntry): Promise<DeviceRecord[]> {
  const root_id = createIdForHsRfChild(child.id);
  try {
    const { data } = await addDeviceRootWithData({
      ...{ root_id, rf_root: hub.root_id, type: 'rf', name: child.id },
      ...{ home_id: currentHouse()?.id ?? '', data_extra: '' },
    });
    while (!(await tellHub(hub, child))) {
      const isAgain = await confirm({
        title: translate('RFcenter.hubSilent'),
        message: translate('RFcenter.hubSilentHint', { name: hub.name }),
        ok: translate('retry'),
        cancel: translate('cancel'),
      });
      if (isAgain) continue;
      // Without a hub that hears it, it would stand in the house for nothing.
      await deleteDeviceRoot(currentUser()?.id ?? '', root_id);
      return [];
    }
    return (data ?? []).map((record) => ({ ...record, name: String(child.type_name) }));
  } catch (error) {
    flashMessageShowError(error);
    return [];
  }
}
