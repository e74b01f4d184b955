import type { DeviceTimers } from '../device/family/timers';
import { type ChannelAction, loopTimers } from '../device/switching/timers';
import { StairCmd } from './StairCmd';

/** Timers can also make a stair switch follow or ignore its linked sensors. */
export const stairSwitchTimers: DeviceTimers<ChannelAction> = {
  ...loopTimers,
  choices: () => ['on', 'off', 'lock', 'unlock', 'follow', 'ignore'],
  command: (device, choice, source) =>
    choice === 'follow' || choice === 'ignore'
      ? StairCmd.setStateRunSensor(choice === 'follow' ? StairCmd.SENSOR_ON : StairCmd.SENSOR_OFF)
      : loopTimers.command(device, choice, source),
};
