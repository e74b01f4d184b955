import { type ChannelAction, loopTimers } from '../device/switching/timers';
import type { DeviceTimers } from '../device/timers';
import { StairCmd } from './StairCmd';

/** Stair switches can also use or ignore their linked sensors at a set time. */
export const stairSwitchTimers: DeviceTimers<ChannelAction> = {
  ...loopTimers,
  choices: () => ['on', 'off', 'lock', 'unlock', 'follow', 'ignore'],
  command: (device, choice, source) =>
    choice === 'follow' || choice === 'ignore'
      ? StairCmd.setStateRunSensor(choice === 'follow' ? StairCmd.SENSOR_ON : StairCmd.SENSOR_OFF)
      : loopTimers.command(device, choice, source),
};
