import { getIconDeviceSourceBluetooth } from '../pictures/deviceSource';
import { DeviceIcon, type DeviceIconProps } from './DeviceIcon';

/** The picture of a device that was found nearby and is not set up yet. */
export const IconDeviceViewBluetoothScan = (props: DeviceIconProps) => (
  <DeviceIcon {...props} source={getIconDeviceSourceBluetooth(props.device)} isTinted />
);
