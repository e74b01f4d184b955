import { translate } from '../../app/texts/translate';
import type { DeviceTimers } from '../../device/family/timers';
import { BuoyCmd } from '../../device/frames/BuoyCmd';
import { type ChannelAction, switchTimers } from '../../device/switching/timers';

/**
 * `automatic` and `manual` set the pump's mode. Users of this app can't choose them for timers, but timers created by
 * other apps may contain them.
 */
type PumpAction = ChannelAction | 'automatic' | 'manual';
const isModeChoice = (choice: PumpAction): choice is 'automatic' | 'manual' =>
  choice === 'automatic' || choice === 'manual';

export const pumpTimers: DeviceTimers<PumpAction> = {
  choices: switchTimers.choices,
  textOf: (device, choice) =>
    isModeChoice(choice)
      ? translate(choice === 'automatic' ? 'buoy.autoPumpOn' : 'buoy.autoPumpOff')
      : switchTimers.textOf(device, choice),
  command: (device, choice, source) =>
    isModeChoice(choice)
      ? BuoyCmd.setStateAutoPump(choice === 'automatic' ? 1 : 0)
      : switchTimers.command(device, choice, source),
  read: (device, frame) =>
    frame.auto === undefined
      ? switchTimers.read(device, frame)
      : frame.auto
        ? 'automatic'
        : 'manual',
  loops: () => 'confirmed',
};
