import { vibrateOnCommand } from '../../app/touchFeedback';
import { steer } from '../../device/control';
import type { DeviceRemotes } from '../../device/family';
import { orderDevice } from '../../device/settings';
import { GateZovCmd } from '../GateZovCmd';
import { AddGateRemote } from './AddGateRemote';

export const gateRemotes: DeviceRemotes = {
  ask: (gate) => orderDevice({ device: gate, command: GateZovCmd.getCmdGetListRf(gate.root_type) }),
  removeRadio: (gate, serial) => {
    vibrateOnCommand();
    // `replies.ts` tells why it refuses.
    steer(gate, GateZovCmd.getCmdRemoveRf(gate.root_type, serial), { refusal: () => undefined });
  },
  add: () => AddGateRemote,
};
