import { createSocket } from 'node:dgram';
import type { Udp } from './types';

/**
 * Where the phone is in the network of a test: an address that belongs to this process alone, so that two
 * runs can use one port. (A Mac knows only the first loopback address.)
 */
export const phoneAddress =
  process.platform === 'darwin'
    ? '127.0.0.1'
    : `127.${64 + ((process.pid >> 16) & 63)}.${(process.pid >> 8) & 255}.${process.pid & 255 || 1}`;

/** Hears the addresses of all groups that something is sent to: that goes nowhere else. */
export const sentToGroups: { hear: (group: string) => void } = { hear: () => {} };
const isGroup = (address: string) => address.startsWith('239.');

/** Real sockets of this machine. */
export const udp = {
  bind(port, on) {
    const socket = createSocket('udp4');
    let isClosed = false;
    const close = () => {
      if (isClosed) return;
      isClosed = true;
      socket.close();
    };
    socket.on('message', (bytes, from) => {
      if (!isClosed) on.datagram(new Uint8Array(bytes), from);
    });
    socket.on('error', (error) => {
      if (isClosed) return;
      close();
      on.error?.(error);
    });
    socket.bind(port, phoneAddress, () => {
      if (!isClosed) on.ready?.();
    });
    return {
      send: (bytes, to) => {
        if (isGroup(to.address)) sentToGroups.hear(to.address);
        else if (!isClosed) socket.send(bytes, to.port, to.address);
      },
      close,
    };
  },
} satisfies Udp;
