import { openChannel } from '../radio';
import { bluetoothOver } from './overRadio';
import type { Bluetooth } from './types';

export const bluetooth = bluetoothOver((on) =>
  openChannel('bluetooth', {}, on),
) satisfies Bluetooth;
