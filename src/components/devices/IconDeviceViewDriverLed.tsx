/** LED drivers show the light that their lamps give; `IconDeviceView` draws that too. */
export { IconDeviceView as IconDeviceViewDriverLed } from './IconDeviceView';
