import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { sendCommand } from '../mqtt/send';
import { getMetaDataGatewayTypeDevice } from './gateway';
import { sendTcpCommand } from './transport';

/**
 * Sends a frame to a gateway: over the connection in the house while there is one, else over the road that
 * reaches the device. False when it could not be sent.
 */
export function controlDeviceLan(device: DeviceRecord, frame: string): boolean {
  // The builders give no text for a device whose address is unknown.
  if (!frame) return false;
  try {
    const { socket, netkey, appkey } = appStore.getState().tcp;
    if (!socket) return sendCommand(device, frame);
    // Every gateway counts its devices from 1: the connected one would obey for another's device.
    const network = getMetaDataGatewayTypeDevice(device);
    if (network && (network.netkey !== netkey || network.appkey !== appkey)) return false;
    sendTcpCommand(device, frame);
    return true;
  } catch {
    return false;
  }
}
