import { TYPE_LINK_TWO_ELECTRIC_METER } from '../app/constants/collections';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import type { CollectionRecord } from '../automation/records';
import { setDataLinkAtmWithSwitch } from '../automation/slices';
import { changeDevice } from '../device/changes';
import { getDeviceById } from '../device/lookup';
import { getCollectionByDeviceId } from '../device/requests';

/** A switch that works with a breaker or meter: together they measure two lines. */
export type LinkedSwitch = Pick<
  DeviceRecord,
  'id' | 'name' | 'version' | 'root_type' | 'type_user'
> & { collection: Pick<CollectionRecord, 'id' | 'type' | 'active'> };

declare module '../app/records' {
  interface DeviceRecord {
    /** null when there is none; missing as long as nobody has told */
    switchLinkedInfo?: LinkedSwitch | null;
  }
}

declare module '../app/slices/setting' {
  interface ServerData {
    /** who may see two meters side by side: "All", or the ids of users */
    user_two_meter?: string | Id[];
  }
}

export function keepLinkedSwitch(device: DeviceRecord, switchLinkedInfo: LinkedSwitch | null) {
  appStore.dispatch(setDataLinkAtmWithSwitch(switchLinkedInfo));
  if (JSON.stringify(device.switchLinkedInfo) !== JSON.stringify(switchLinkedInfo))
    appStore.dispatch(changeDevice(device, { switchLinkedInfo }));
}

/** Looks up the switch that works with a device. When that fails, what was known stays. */
export async function getLinkedSwitchWithATM(device: DeviceRecord) {
  const user = currentUser();
  if (!user) return;
  try {
    const { data } = await getCollectionByDeviceId(user, device.id, TYPE_LINK_TWO_ELECTRIC_METER);
    const [collection] = (data ?? []) as CollectionRecord[];
    const channel = getDeviceById(collection?.condition?.[0]?.device_id);
    if (!collection || !channel) return keepLinkedSwitch(device, null);
    const { id, name, version, root_type, type_user } = channel;
    const { id: link, type, active } = collection;
    keepLinkedSwitch(device, {
      ...{ id, name, version, root_type, type_user },
      collection: { id: link, type, active },
    });
  } catch {
    // The page works without it.
  }
}

/** Is the signed-in user shown what two meters have counted? */
export function checkShowMode2Meter(): boolean {
  const { user_two_meter: users } = appStore.getState().setting.dataOther;
  if (Array.isArray(users)) return users.some((id: Numeric) => equalVal(id, currentUser()?.id));
  return users?.toUpperCase() === 'ALL';
}
