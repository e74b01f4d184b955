import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord, Numeric } from '../../app/records';
import { myToken } from '../../app/session';
import { appStore } from '../../app/store';
import { type BleRemote, isSameRemote } from '../../device/bleRemotes';
import { changeDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import { familyOf } from '../../device/family';
import { fetchListRoom } from '../../device/loading';
import { addOrUpdateRemoteDoor, renameRemoteControl } from '../../device/requests';
import type { RfRemoteEntry } from '../replies';

// Doors and gates with a controller are commanded by remotes over radio, known by a serial number. Doors also take
// remotes over Bluetooth; some take only those.

export const remotesWith = ({ root_type }: DeviceRecord) => familyOf(root_type)?.remotes;

/** Names of Bluetooth remotes that the server does not know by themselves; it keeps them with the door. */
interface NamedMac {
  mac: string;
  name: string;
}

const listIn = <T>(list: unknown): T[] => (Array.isArray(list) ? list : []);

/** The radio remotes with the names that the server keeps. */
export function radioRemotesOf(device: DeviceRecord): RfRemoteEntry[] {
  const named = listIn<{ id: Numeric; name: string }>(extraOf(device).remote);
  const names = new Map(named.map(({ id, name }) => [String(id), name]));
  return (device.listRf ?? []).map((remote) => ({
    ...remote,
    name: names.get(String(remote.serial)) ?? remote.name,
  }));
}

export const nameWithDoor = (door: DeviceRecord, remote: BleRemote) =>
  listIn<NamedMac>(extraOf(door).remoteBle).find((named) => isSameRemote(named, remote))?.name;

/** Names a radio remote. False when the server did not take it. */
export async function nameRadioRemote({ id }: DeviceRecord, serial: Numeric, name: string) {
  try {
    await addOrUpdateRemoteDoor(id, serial, name.trim());
    appStore.dispatch(fetchListRoom('name of a remote'));
    return true;
  } catch (error) {
    flashMessageShowError(error);
    return false;
  }
}

export async function nameBleRemote(door: DeviceRecord, remote: BleRemote, name: string) {
  const { mac, root_id } = remote;
  try {
    if (root_id !== undefined) await renameRemoteControl(myToken(), root_id, name.trim());
    else
      await changeDataExtra(door, (extra) => {
        const others = listIn<NamedMac>(extra.remoteBle).filter(
          (known) => !isSameRemote(known, remote),
        );
        extra.remoteBle = [...others, { mac, name: name.trim() }];
      });
    return true;
  } catch (error) {
    flashMessageShowError(error);
    return false;
  }
}
