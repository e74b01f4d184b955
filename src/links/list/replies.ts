import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../../app/records';
import { appStore } from '../../app/store';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { canLink } from '../../device/kinds/kinds';
import { rootExtraOf } from '../../device/records/extraOf';
import { currentDevices, getChannels } from '../../device/records/lookup';
import type { DeviceReplies } from '../../device/replies/replies';
import { addLinkToListDevice, removeSwitchLinks } from '../slices';
import { idOfLink } from './switchLinks';

const { dispatch } = appStore;

/**
 * A link between two switches, as one of them reports it: `act1` is the reporting switch's action, `act2` the other's.
 */
interface SwitchLinkReport {
  id: Id;
  mac: string;
  act1?: Numeric;
  act2: Numeric;
}

/** Whether a device is the channel that an action code switches: 2n − 1 turns channel n on. */
export const isChannel = (action: Numeric | undefined) => (device: DeviceRecord) =>
  action === undefined || equalVal(device.index_in_root, (Number(action) + 1) / 2);

const getDeviceByMac = (mac: string, action: Numeric) =>
  currentDevices()
    .filter((device) => canLink(device, 'switches'))
    .filter((device) => equalVal(rootExtraOf(device).mac_bt, mac))
    .findLast(isChannel(action));

export const switchLinkReplies: DeviceReplies = {
  [SwitchCmdNew.KEY_GET_LIST_LINK_DEVICE_SWITCH]: ({ device, frame }) => {
    if (!canLink(device, 'switches') || !Array.isArray(frame.ids)) return;
    // Links that the other switch has reported stay until it reports again.
    const { listLink } = appStore.getState().link;
    const replaced = listLink.filter(
      ({ device1, isPending }) => !isPending && device1.root_id === device.root_id,
    );
    dispatch(removeSwitchLinks(replaced.map(({ id }) => id)));
    for (const { id, mac, act1, act2 } of frame.ids as SwitchLinkReport[]) {
      const own = getChannels(device).find(isChannel(act1)) ?? device;
      dispatch(
        addLinkToListDevice({
          id: idOfLink([rootExtraOf(own).mac_bt, act1], [mac, act2]),
          id1: id,
          device1: own,
          device2: getDeviceByMac(mac, act2),
          mac2: mac,
        }),
      );
    }
  },
};
