import { createConnection } from 'node:net';
import type { Radio } from './index';

export const tcpRadio: Radio<'tcp'> = ({ host, port }, tell) => {
  const socket = createConnection({ host, port }, () => tell.event({ is: 'open' }));
  socket.setNoDelay(true);
  let error: string | undefined;
  socket.on('data', (bytes) => tell.event({ is: 'data', bytes: bytes.toString('hex') }));
  socket.on('error', (reason) => {
    error = reason.message;
  });
  socket.on('close', () => tell.close(error));
  return {
    send: ({ bytes }) => void socket.write(Buffer.from(bytes, 'hex')),
    close: () => void socket.destroy(),
  };
};
