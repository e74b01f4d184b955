import { useEffect, useEffectEvent } from 'react';
import { ROOT_TYPE_ZEL_R6 } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { FunctionCustom } from '../../device/FunctionCustom';
import { getRootType } from '../../device/frameKey';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { controlDeviceLan } from '../../device/lan/connection';
import { getDevicesAtAddress, isDeviceLan } from '../../device/lan/gateway';
import { sendCommand } from '../../device/mqtt/send';
import { resetLinkZelOffline, resetLinkZelR6 } from '../slices';
import { isSwitchSupportLinkZelR6 } from './links';

/** A scene button, or what is known of one that is not in the house. */
export type LinkedButton = Pick<DeviceRecord, 'id' | 'root_id' | 'name'> &
  Partial<DeviceRecord> & { isUnknown?: boolean };

const unknown = (address: string | number): LinkedButton => ({
  id: String(address),
  root_id: String(address),
  name: translate('zel.contextButton'),
  room_name: translate('deviceNotExistInHouse'),
  root_type: ROOT_TYPE_ZEL_R6,
  isUnknown: true,
});

const { dispatch } = appStore;

/** Asks a device which scene buttons it obeys, anew. */
export function askForButtons(device: DeviceRecord) {
  dispatch(resetLinkZelOffline());
  dispatch(resetLinkZelR6());
  if (FunctionCustom.isDeviceMeshSupportLinkZel(device.root_type)) {
    controlDeviceLan(device, LanCmd.getCmdGetListLinkZelr6(device));
    return;
  }
  const key = getRootType(device);
  sendCommand(device, SwitchCmdNew.getListLinkDeviceZelR6(key, device.index_in_root));
  sendCommand(device, SwitchCmdNew.getListLinkDeviceZelR6Online(key));
}

/** The scene buttons that a channel obeys, as its device tells them. Undefined for one that can obey none. */
export function useZelLogic(device: DeviceRecord): LinkedButton[] | undefined {
  const canObey = isSwitchSupportLinkZelR6(device);
  const rooms = useAppSelector((state) => state.room.room);
  const addresses = useAppSelector((state) => state.link.linkZelR6[device.root_id]);
  const macs = useAppSelector((state) => state.link.listLinkZelOffline);
  const ask = useEffectEvent(() => askForButtons(device));
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each channel
  useEffect(() => {
    if (!canObey) return;
    ask();
    return () => {
      dispatch(resetLinkZelOffline());
      dispatch(resetLinkZelR6());
    };
  }, [canObey, device.id]);

  if (!canObey) return;
  const buttons: LinkedButton[] = isDeviceLan(device.root_type)
    ? (addresses?.[device.index_in_root] ?? []).map(
        (address) => getDevicesAtAddress(rooms, address, device)[0] ?? unknown(address),
      )
    : macs.map(
        (mac) => FunctionCustom.getDeviceByMacAddress(mac, rooms) || { ...unknown(mac), mac },
      );
  return [...new Map(buttons.map((button) => [button.root_id, button])).values()];
}
