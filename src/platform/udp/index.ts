import Sockets from 'react-native-udp';
import type { Udp } from './types';

export const udp = {
  bind(port, on) {
    const socket = Sockets.createSocket({ type: 'udp4' });
    let isClosed = false;
    const close = () => {
      if (isClosed) return;
      isClosed = true;
      socket.close();
    };
    socket.on('message', (bytes: Uint8Array, from: { address: string; port: number }) => {
      if (!isClosed) on.datagram(bytes, from);
    });
    socket.on('error', (error: Error) => {
      if (isClosed) return;
      close();
      on.error?.(error);
    });
    socket.once('listening', () => {
      if (!isClosed) on.ready?.();
    });
    socket.bind(port);
    return {
      send: (bytes, to) => {
        if (!isClosed) socket.send(bytes, 0, bytes.length, to.port, to.address);
      },
      close,
    };
  },
} satisfies Udp;
