import type { DeviceTimers } from '../device/family/timers';
import { kindOf } from '../device/kinds/kinds';
import { type ChannelAction, switchTimers } from '../device/switching/timers';

export const wallSwitchTimers: DeviceTimers<ChannelAction> = {
  ...switchTimers,
  loops({ root_type: kind, version }) {
    const limits = kindOf(kind)?.cycleTimers ?? 'confirmed';
    if (typeof limits === 'string') return limits === 'none' ? undefined : limits;
    if (!(Number(version) >= limits.since)) return;
    return Number(version) < limits.confirmedSince ? 'unconfirmed' : 'confirmed';
  },
};
