import { useState } from 'react';
import { FlagGlobal, isPhoneOffline } from '../../app/flags';
import type { DeviceRecord } from '../../app/records';
import { appStore, type RootState, useAppSelector } from '../../app/store';
import { checkOnline } from '../records/DeviceStatus';
import { startTimeOf } from './messageTimes';

/**
 * How the phone is connected to the house:
 * - `broker`: over the internet. Only this reaches all devices
 * - `gateway`: in LAN mode, to a gateway and the devices behind it
 * - `connecting`: soon. Until then, it's unknown which devices are online, although their records say "offline"
 * - `noInternet`: not until the phone has internet
 * - `none`: the app knows no broker yet
 */
type HouseConnection = 'broker' | 'gateway' | 'connecting' | 'noInternet' | 'none';

/** ms in which packets that were already on their way may arrive */
const DELIVERY_TIME = 1000;

export function houseConnection({ socket, tcp }: RootState = appStore.getState()): HouseConnection {
  // After an outage, phones may take minutes to notice that the internet is back. The broker proves it earlier.
  const isProven = () =>
    (socket.socket?.lastPacketTime() ?? 0) > FlagGlobal.offlineSince + DELIVERY_TIME;
  const isOffline = isPhoneOffline() && !isProven();
  if (socket.socket?.isConnected() && !isOffline) return 'broker';
  if (tcp.socket) return 'gateway';
  if (isOffline) return 'noInternet';
  return FlagGlobal.listMqttServer.length > 0 ? 'connecting' : 'none';
}

/** Whether the phone is connected to the house now, at least to a gateway. */
export const isHouseConnected = (state?: RootState): boolean =>
  ['broker', 'gateway'].includes(houseConnection(state));

/** The connection to the broker, if it's open. It may be broken without having been closed. */
export function brokerConnection() {
  const { socket } = appStore.getState().socket;
  return socket?.isConnected() ? socket : undefined;
}

/** The connection to the gateway in LAN mode, otherwise to the broker */
export const openConnection = () => appStore.getState().tcp?.socket ?? brokerConnection();

/**
 * Changes whenever the app is in contact with the device again: after an outage of the device, or of the phone's connection.
 * For the dependencies of effects that request something from the device, because earlier requests may have been lost.
 * Also changes after the device has started, even if the app hasn't noticed that it was off, and after a firmware update,
 * because older firmware may have ignored these requests.
 */
export function useContact(device: DeviceRecord): number {
  const connection = useAppSelector(({ socket, tcp }) => tcp.socket ?? socket.socket);
  // Without a connection to the house, the phone is connected to the device over Bluetooth.
  const current = checkOnline(device) ? (connection ?? 'bluetooth') : null;
  const start = `${device.version} ${startTimeOf(device)}`;
  const [known, setContact] = useState({ current, start, count: 0 });
  const { count } = known;
  if (current !== known.current || start !== known.start)
    setContact({ current, start, count: current ? count + 1 : count });
  return count;
}

/** Pings the gateway or the broker, and closes the connection if there is no reply. Resolves to whether it works. */
export const checkConnection = async (): Promise<boolean> =>
  (await openConnection()?.check()) ?? false;
