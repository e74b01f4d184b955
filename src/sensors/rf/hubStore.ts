import { ROOT_TYPE_HS_RF, ROOT_TYPE_RF_DOOR_BELL } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { HsrfCmd } from '../../device/frames/HsrfCmd';
import { kindMatches } from '../../device/kinds/kinds';
import { sendToHub } from '../../device/radio/hubs';
import { getListHsrfOfDoorBell, type RfHub } from '../../device/radio/requests';
import { serialOf } from '../../device/radio/serials';
import { setStatusLoadListRf } from '../../device/radio/slices';
import {
  currentDevices,
  getDeviceListByRootID,
  getDeviceListByTopicSub,
} from '../../device/records/lookup';
import type { LinkStore } from '../../links/removal';
import { orElse } from '../../platform/ignoreFailure';

const isRadioDevice = kindMatches(({ radio }) => radio);
const isHub = ({ root_type }: DeviceRecord) => root_type === ROOT_TYPE_HS_RF;

/** Hubs of a doorbell that is being removed. Stored here, because the server no longer returns them afterwards. */
const hubsOfRemovedBells = new Map<string, readonly RfHub[]>();

export async function rememberHubs({ root_id, root_type }: DeviceRecord) {
  if (root_type !== ROOT_TYPE_RF_DOOR_BELL) return;
  const { data } = await getListHsrfOfDoorBell(root_id).catch(orElse({ data: null }));
  // If the request fails, all hubs are used: hubs that aren't paired with the doorbell ignore the command.
  const all = currentDevices().filter(isHub);
  hubsOfRemovedBells.set(root_id, data ?? all);
}

/** Removes a doorbell from hubs in other houses. Their replies don't reach this phone. */
export function leaveForeignHubs(device: DeviceRecord) {
  for (const hub of hubsOfRemovedBells.get(device.root_id) ?? [])
    if (getDeviceListByRootID(hub.root_id).length === 0)
      sendToHub(hub, HsrfCmd.cmdRemoveDevice(hub, serialOf(device)));
  appStore.dispatch(setStatusLoadListRf(1));
}

/** The radio devices whose signals a hub receives. A doorbell can have several hubs. */
export const radioDevices: LinkStore = {
  name: 'radioDevices',
  holdersOf({ root_id, root_type, topicsub }) {
    if (!isRadioDevice(root_type)) return [];
    const hubs = hubsOfRemovedBells.get(root_id);
    return hubs
      ? hubs.flatMap((hub) => getDeviceListByRootID(hub.root_id).slice(0, 1))
      : getDeviceListByTopicSub(topicsub).filter(isHub);
  },
  deletions: (hub, { rootId }) =>
    // The user may have added the device to this hub again.
    getDeviceListByRootID(rootId).some(({ topicsub }) => topicsub === hub.topicsub)
      ? []
      : [HsrfCmd.cmdRemoveDevice(hub, serialOf({ root_id: rootId }))],
};
