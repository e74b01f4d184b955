import { concatBytes } from '@noble/hashes/utils.js';
import { publishPacket } from './packet';
import type { Mqtt, MqttConnection } from './types';

/** ms until a broker that accepts the socket but does not answer counts as out of reach */
const PATIENCE = 10_000;
/** s without a word after which the broker is asked for one; half as long again, and the connection is dead */
const QUIET = 20;
/** ms in which a broker answers that is asked whether it is there */
const SIGN_OF_LIFE = 3000;

const load = () => import('mqtt');

export const mqtt = {
  load: () => void load().catch(() => {}),
  connect: async ({ address, clientId, user, password, onMessage, onClose }) => {
    const { connect } = await load();
    return new Promise<MqttConnection>((ready, fail) => {
      let socket: WebSocket;
      const client = connect(address, {
        clientId,
        username: user,
        password,
        connectTimeout: PATIENCE,
        keepalive: QUIET,
        reconnectPeriod: 0,
        resubscribe: false,
        // As on a phone; in a browser it would start a worker to count the seconds.
        timerVariant: 'native',
        queueQoSZero: false,
        // Else the package first makes a buffer for each of 65,536 numbers.
        writeCache: false,
        createWebsocket: (url: string, protocols: string[]) => {
          socket = new WebSocket(url, protocols);
          return socket;
        },
      });
      let isOpen = false;
      /** Frames that leave together when the caller has ended; absent while none has just been sent. */
      let held: Uint8Array<ArrayBuffer>[] | undefined;
      const sendHeld = () => {
        if (held?.length && client.connected) socket.send(concatBytes(...held));
        held = undefined;
      };
      let isRequested = false;
      let doubt: ReturnType<typeof setTimeout> | undefined;
      const believe = () => {
        clearTimeout(doubt);
        doubt = undefined;
      };
      client.on('connect', () => {
        isOpen = true;
        ready({
          isConnected: () => client.connected,
          subscribe: (topics) => {
            client.subscribe(topics);
            // The package holds it back until the caller has ended; what is asked next must find it answered.
            client.stream.uncork();
          },
          unsubscribe: (topics) => void client.unsubscribe(topics),
          // Frames go past the package's streams, which take longer than all the rest of a tap. The first one,
          // which may be a tap, does not wait for what it changes on the screen.
          publish: (topic, payload) => {
            const packet = publishPacket(topic, payload);
            if (held) {
              held.push(packet);
              return;
            }
            held = [];
            socket.send(packet);
            queueMicrotask(sendHeld);
          },
          check: () => {
            if (doubt || !client.connected) return;
            doubt = setTimeout(() => client.end(true), SIGN_OF_LIFE);
            client.sendPing();
          },
          disconnect: () => {
            isRequested = true;
            client.end(true);
          },
        });
      });
      client.on('packetreceive', believe);
      client.on('message', (topic, bytes) => onMessage({ topic, bytes }));
      // An error is always followed by "close", but the package wants it to be listened to.
      client.on('error', fail);
      client.on('close', () => {
        believe();
        client.end(true);
        if (isOpen) onClose(isRequested);
        else fail(new Error('The broker cannot be reached'));
      });
    });
  },
} satisfies Mqtt;
