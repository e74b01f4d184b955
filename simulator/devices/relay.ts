import type { Model } from './device';
import { type Channel, newChannel, type SwitchState, switchAnswers } from './switches';

// Some sensors have a relay as their second channel. It's controlled like a switch, but has no button that users could
// lock.

export const sensorWithRelay = (): SwitchState => ({ channels: [newChannel(), newChannel()] });
export const relayOf = ({ channels }: SwitchState) => channels[1] as Channel;

/** Switching, cycle timers, the state after a power failure, and switching back automatically. */
const codes = [0, 64, 65, 121, 130, 131];
export const relayAnswers = Object.fromEntries(
  codes.map((code) => [code, switchAnswers[code]]),
) as Model<SwitchState>['answers'];
