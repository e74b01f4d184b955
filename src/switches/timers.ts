import {
  ROOT_TYPE_JX_02,
  ROOT_TYPE_KESTI_SWITCH,
  ROOT_TYPE_PEMU_SWITCH,
  ROOT_TYPE_SOCKET_SWITCH,
  ROOT_TYPE_SOCKET_SWITCH_V2,
  ROOT_TYPE_WALL_SWITCH,
} from '../app/constants/kinds';
import { type ChannelAction, switchTimers } from '../device/switching/timers';
import type { DeviceTimers } from '../device/timers';

/** Older wall switches: the last firmware version that doesn't support cycle timers */
const LAST_WITHOUT_LOOPS = 2007;
/** Older wall switches: the first firmware version that confirms the commands of cycle timers */
const CONFIRMS_LOOPS = 210703;
const older: readonly string[] = [ROOT_TYPE_WALL_SWITCH, ROOT_TYPE_KESTI_SWITCH];
const sockets: readonly string[] = [
  ROOT_TYPE_SOCKET_SWITCH,
  ROOT_TYPE_SOCKET_SWITCH_V2,
  ROOT_TYPE_JX_02,
];

export const wallSwitchTimers: DeviceTimers<ChannelAction> = {
  ...switchTimers,
  loops({ root_type: kind, version }) {
    if (kind === ROOT_TYPE_PEMU_SWITCH) return;
    if (older.includes(kind) && !(Number(version) > LAST_WITHOUT_LOOPS)) return;
    const hasNoConfirmation = older.includes(kind) && Number(version) < CONFIRMS_LOOPS;
    return hasNoConfirmation || sockets.includes(kind) ? 'unconfirmed' : 'confirmed';
  },
};
