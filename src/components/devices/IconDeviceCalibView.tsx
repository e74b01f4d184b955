import { getIconDeviceSourceOld } from '../pictures/deviceSource';
import { DeviceIcon, type DeviceIconProps } from './DeviceIcon';

/** The picture of a device in the calibration tools. */
export const IconDeviceCalibView = (props: DeviceIconProps) => (
  <DeviceIcon {...props} source={getIconDeviceSourceOld(props.device)} isTinted />
);
