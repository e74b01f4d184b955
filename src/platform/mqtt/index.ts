import { connect } from 'mqtt';
import type { Mqtt, MqttConnection } from './types';

/** ms until a broker that accepts the socket but does not answer counts as out of reach */
const PATIENCE = 10_000;
/** s without a word after which the broker is asked for one; half as long again, and the connection is dead */
const QUIET = 20;

export const mqtt = {
  connect: ({ address, clientId, user, password, onMessage, onClose }) =>
    new Promise<MqttConnection>((ready, fail) => {
      const client = connect(address, {
        clientId,
        username: user,
        password,
        connectTimeout: PATIENCE,
        keepalive: QUIET,
        reconnectPeriod: 0,
        resubscribe: false,
        queueQoSZero: false,
      });
      let isOpen = false;
      let isRequested = false;
      client.on('connect', () => {
        isOpen = true;
        ready({
          isConnected: () => client.connected,
          subscribe: (topics) => void client.subscribe(topics),
          unsubscribe: (topics) => void client.unsubscribe(topics),
          publish: (topic, payload) => void client.publish(topic, payload as string | Buffer),
          disconnect: () => {
            isRequested = true;
            client.end(true);
          },
        });
      });
      client.on('message', (topic, bytes) => onMessage({ topic, bytes }));
      // An error is always followed by "close", but the package wants it to be listened to.
      client.on('error', fail);
      client.on('close', () => {
        client.end(true);
        if (isOpen) onClose(isRequested);
        else fail(new Error('The broker cannot be reached'));
      });
    }),
} satisfies Mqtt;
