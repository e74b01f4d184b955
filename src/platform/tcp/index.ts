import Sockets from 'react-native-tcp-socket';
import type { Tcp } from './types';

/** ms until a host that does not answer counts as out of reach */
const PATIENCE = 10_000;

export const tcp = {
  connect(to, on) {
    const socket = new Sockets.Socket();
    let state: 'opening' | 'open' | 'ended' = 'opening';
    // The library reports no end of a connection that failed to open.
    const end = () => {
      if (state === 'ended') return;
      state = 'ended';
      on.close();
    };
    socket.on('data', (bytes: Uint8Array | string) => {
      if (state === 'open' && typeof bytes !== 'string') on.data(bytes);
    });
    socket.on('error', (error: Error | string) => {
      if (state === 'ended') return;
      on.error(error instanceof Error ? error : new Error(String(error)));
      end();
    });
    socket.on('close', end);
    socket.connect({ ...to, connectTimeout: PATIENCE }, () => {
      if (state !== 'opening') return void socket.destroy();
      state = 'open';
      on.open();
    });
    return {
      write: (bytes) => {
        if (state === 'open') socket.write(bytes);
      },
      destroy: () => {
        // Android's part of the library breaks down when a socket ends before it has begun to connect: one
        // that opens after all ends then.
        if (state === 'open') socket.destroy();
        Promise.resolve().then(end);
      },
    };
  },
} satisfies Tcp;
