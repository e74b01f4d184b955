import { vibrateOnCommand } from '../../app/touchFeedback';
import { steer } from '../../device/control';
import type { DeviceRemotes } from '../../device/family';
import { sendCommand } from '../../device/mqtt/send';
import { GateZovCmd } from '../GateZovCmd';
import { AddGateRemote } from './AddGateRemote';

export const gateRemotes: DeviceRemotes = {
  ask: (gate) => void sendCommand(gate, GateZovCmd.getCmdGetListRf(gate.root_type)),
  removeRadio: (gate, serial) => {
    vibrateOnCommand();
    // `replies.ts` tells why it refuses.
    steer(gate, GateZovCmd.getCmdRemoveRf(gate.root_type, serial), { refusal: () => undefined });
  },
  add: () => AddGateRemote,
};
