import { vibrateOnCommand } from '../../app/touchFeedback';
import type { DeviceRemotes } from '../../device/family';
import { sendCommand } from '../../device/mqtt/send';
import { GateZovCmd } from '../GateZovCmd';
import { AddGateRemote } from './AddGateRemote';

export const gateRemotes: DeviceRemotes = {
  ask: (gate) => void sendCommand(gate, GateZovCmd.getCmdGetListRf(gate.root_type)),
  removeRadio: (gate, serial) => {
    vibrateOnCommand();
    sendCommand(gate, GateZovCmd.getCmdRemoveRf(gate.root_type, serial));
  },
  add: () => AddGateRemote,
};
