import type { DeviceRecord } from '../../app/records';
import { getMetaDataGatewayTypeDevice } from '../../device/lan/gateway';

/** The keys of a device's network as one text; undefined when they are not known. */
export function networkOf(device: DeviceRecord | null): string | undefined {
  const { netkey, appkey } = getMetaDataGatewayTypeDevice(device) ?? {};
  return netkey && appkey && `${netkey} ${appkey}`;
}
