import { getIconDeviceSource } from '../pictures/deviceSource';
import { DeviceIcon, type DeviceIconProps } from './DeviceIcon';

/** The picture of a device or channel, in the look of its state. */
export const IconDeviceView = (props: DeviceIconProps) => (
  <DeviceIcon {...props} source={getIconDeviceSource(props.device)} />
);
