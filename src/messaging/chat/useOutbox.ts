import { useEffectEvent, useRef, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import { translate } from '../../app/texts/translate';
import { pictures } from '../../platform/pictures';

/** What was said here and has not arrived yet: a text, or pictures of this phone. */
export interface Outgoing {
  id: string;
  text: string;
  images: readonly string[];
  hasFailed: boolean;
}

interface Service {
  /** Keeps pictures where others can see them, and gives their addresses. */
  store: (images: readonly string[]) => Promise<string[]>;
  /** Says a text, or shows stored pictures. Rejects when that may not have arrived. */
  say: (text: string, addresses: readonly string[]) => Promise<void>;
}

export interface Outbox {
  /** oldest first */
  outgoing: readonly Outgoing[];
  /** Text and pictures go as messages of their own, the pictures first. */
  send: (text: string, images?: readonly string[]) => void;
  retry: (message: Outgoing) => void;
  drop: (message: Outgoing) => void;
}

let lastId = 0;

/** Sends one message after the other. What fails stays, and can be sent again without the others. */
export function useOutbox(service: Service): Outbox {
  const [outgoing, setOutgoing] = useState<readonly Outgoing[]>([]);
  const line = useRef(Promise.resolve());
  /** pictures that are stored already, by message */
  const stored = useRef(new Map<string, string[]>());
  const store = useEffectEvent(service.store);
  const say = useEffectEvent(service.say);

  const drop = ({ id, images }: Outgoing) => {
    setOutgoing((all) => all.filter((other) => other.id !== id));
    stored.current.delete(id);
    for (const uri of images) pictures.discard(uri);
  };
  const deliver = async (message: Outgoing) => {
    const { id, text, images } = message;
    try {
      const addresses = stored.current.get(id) ?? (images.length ? await store(images) : []);
      if (addresses.length < images.length) throw new Error('A picture was not stored');
      stored.current.set(id, addresses);
      await say(text, addresses);
      drop(message);
    } catch {
      setOutgoing((all) =>
        all.map((other) => (other.id === id ? { ...other, hasFailed: true } : other)),
      );
      flashMessageShowError(translate('chat.notSent'));
    }
  };
  const add = (message: Outgoing) => {
    setOutgoing((all) => [...all.filter(({ id }) => id !== message.id), message]);
    line.current = line.current.then(() => deliver(message));
  };
  return {
    ...{ outgoing, drop },
    send(text, images = []) {
      const fresh = () => ({ id: `outgoing ${++lastId}`, hasFailed: false });
      if (images.length) add({ ...fresh(), text: '', images });
      if (text) add({ ...fresh(), text, images: [] });
    },
    retry: (message) => add({ ...message, hasFailed: false }),
  };
}
