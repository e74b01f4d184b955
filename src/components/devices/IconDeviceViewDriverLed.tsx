/** LED drivers use the same icon component as all other devices. */
export { IconDeviceView as IconDeviceViewDriverLed } from './IconDeviceView';
