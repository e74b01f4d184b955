import { DeviceIcon, type DeviceIconProps } from './DeviceIcon';
import { getIconDeviceSource } from './pictures/deviceSource';

/** The picture of a device or channel, in the look of its state. */
export const IconDeviceView = (props: DeviceIconProps) => (
  <DeviceIcon {...props} source={getIconDeviceSource(props.device)} />
);
