import { equalVal } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import type { DeviceTimers } from '../../device/family/timers';
import { RadaCmd } from './RadaCmd';

/** Whether the radar's detection controls its second output. */
type RadarAction = 'follow' | 'ignore';
const codes: Record<RadarAction, number> = { follow: 1, ignore: 2 };

export const radarTimers: DeviceTimers<RadarAction> = {
  choices: () => ['follow', 'ignore'],
  textOf: (_, choice) =>
    translate(choice === 'follow' ? 'rada.runFollowSensor' : 'rada.notRunFollowSensor'),
  command: (_, choice) => RadaCmd.cmdSendOutputCondition2(codes[choice]),
  read: (_, { enable2 }) => (equalVal(enable2 as Numeric, codes.follow) ? 'follow' : 'ignore'),
  // If the time has already passed today, users must confirm that the timer only starts tomorrow.
  confirmsPassedTime: true,
};
