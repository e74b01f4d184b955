import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import { openChannel } from '../radio';
import type { Tcp } from './types';

export const tcp = {
  connect(to, on) {
    let isEnded = false;
    const end = () => {
      if (isEnded) return;
      isEnded = true;
      on.close();
    };
    const channel = openChannel('tcp', to, {
      event: (event) => (event.is === 'open' ? on.open() : on.data(hexToBytes(event.bytes))),
      close: (error) => {
        if (error) on.error(new Error(error));
        end();
      },
    });
    return {
      write: (bytes) => channel.send({ bytes: bytesToHex(bytes) }),
      destroy: () => {
        channel.close();
        queueMicrotask(end);
      },
    };
  },
} satisfies Tcp;
