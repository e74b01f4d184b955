import type { PushMessage } from '../../src/platform/push/types';
import type { Radio } from './index';

interface Phone {
  topics: Set<string>;
  receive(message: PushMessage): void;
}

/** The push service: phones subscribe topics, and whoever has something to tell sends it to a topic. */
export function pushService() {
  const phones = new Set<Phone>();

  const radio: Radio<'push'> = ({ topics }, tell) => {
    const phone = { topics: new Set(topics), receive: tell.event };
    phones.add(phone);
    return {
      send({ subscribe, unsubscribe }) {
        if (subscribe) phone.topics.add(subscribe);
        if (unsubscribe) phone.topics.delete(unsubscribe);
      },
      close: () => phones.delete(phone),
    };
  };

  return {
    radio,
    send(topic: string, message: PushMessage) {
      for (const phone of phones)
        if (phone.topics.has(topic)) phone.receive({ ...message, from: `/topics/${topic}` });
    },
  };
}
