import { type BluetoothCall, type BluetoothNews, bluetoothOver } from './overRadio';
import type { Bluetooth } from './types';

type Radio = (
  wanted: object,
  tell: { event(news: BluetoothNews): void; close(error?: string): void },
) => { send?(message: BluetoothCall): void };

let radio: Radio | undefined;

/** Gives the phone of a test the radio that the simulator plays, in memory. Without one all steps fail. */
export const plugRadio = (played: Radio) => {
  radio = played;
};

export const bluetooth = bluetoothOver((on) => {
  const played = radio?.({}, on);
  return {
    send(message) {
      if (played?.send) played.send(message);
      else queueMicrotask(() => on.close('The phone has no Bluetooth'));
    },
  };
}) satisfies Bluetooth;
