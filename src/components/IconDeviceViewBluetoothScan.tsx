import { DeviceIcon, type DeviceIconProps } from './DeviceIcon';
import { getIconDeviceSourceBluetooth } from './pictures/deviceSource';

/** The picture of a device that was found nearby and is not set up yet. */
export const IconDeviceViewBluetoothScan = (props: DeviceIconProps) => (
  <DeviceIcon {...props} source={getIconDeviceSourceBluetooth(props.device)} isTinted />
);
