import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { KEY_UNSENT_MESSAGES } from '../../app/constants/storageKeys';
import { flashMessageShowError } from '../../app/flash';
import { getLocalStorage, setLocalStorage } from '../../app/storage';
import { translate } from '../../app/texts/translate';
import { oneByOne, pause } from '../../app/waiting';
import { pictures } from '../../platform/pictures';
import { type ChatMessage, isSaid } from './messages';

/** What was said here and has not arrived yet: a text, or pictures of this phone. */
export interface Outgoing {
  id: string;
  text: string;
  images: readonly string[];
  hasFailed: boolean;
  /** where its pictures are stored by now */
  addresses?: readonly string[];
  /** Ids of the newest messages when it was sent first. Since then it may have arrived, unheard. */
  before?: readonly string[];
}

/** A message on its way to the service. */
export interface Said {
  id: string;
  text: string;
  addresses: readonly string[];
  /** the newest messages when it was sent first */
  before: readonly { id: string }[];
  /** It has been on its way before. */
  isRepeated: boolean;
}

interface Chat {
  /** newest first; null until the history has come */
  messages: readonly ChatMessage[] | null;
  /** Asks for the newest messages, shows them and gives them. */
  load: () => Promise<readonly ChatMessage[]>;
  /** Keeps pictures where others can see them, and gives their addresses. */
  store: (images: readonly string[]) => Promise<string[]>;
  /** Says a text, or shows stored pictures. Rejects when that may not have arrived. */
  say: (said: Said) => Promise<void>;
}

export interface Outbox {
  /** oldest first */
  outgoing: readonly Outgoing[];
  /** Text and pictures go as messages of their own, the pictures first. */
  send: (text: string, images?: readonly string[]) => void;
  retry: (message: Outgoing) => void;
  drop: (message: Outgoing) => void;
}

/** as many as a look at the service gives */
const NEWEST = 20;
/** ms in which a message that has arrived mostly comes back */
const ECHO = 2000;
const LOOK = 100;

/** What is left when these messages, newest first, have come: each of them was said once. */
export function withoutArrived(
  outgoing: readonly Outgoing[],
  messages: readonly ChatMessage[],
): readonly Outgoing[] {
  let left = outgoing;
  // What is on its way has arrived, rather than what has failed and says the same.
  for (const { id } of [...outgoing].sort((a, b) => Number(a.hasFailed) - Number(b.hasFailed))) {
    const message = left.find((other) => other.id === id);
    const { before, text, addresses = [] } = message ?? {};
    if (!before) continue;
    const known = messages.findIndex((other) => before.includes(other.id));
    const arrived = messages
      .slice(0, known < 0 ? undefined : known)
      .findLast((other) => isSaid(other, text ? [text] : addresses));
    if (!arrived) continue;
    left = left
      .filter((other) => other !== message)
      .map((other) => (other.before ? { ...other, before: [arrived.id, ...other.before] } : other));
  }
  return left;
}

const textsIn = (list: unknown): string[] | undefined =>
  Array.isArray(list) ? list.filter((one) => typeof one === 'string') : undefined;

/** What the phone has kept of a chat, without what is damaged. Nobody has heard since of what was on its way. */
const readKept = (kept: unknown): Outgoing[] =>
  (Array.isArray(kept) ? kept : []).flatMap((one: Partial<Outgoing> | null) => {
    const { id, text = '' } = one ?? {};
    const images = textsIn(one?.images) ?? [];
    if (typeof id !== 'string' || typeof text !== 'string' || !(text || images.length)) return [];
    const known = { addresses: textsIn(one?.addresses), before: textsIn(one?.before) };
    return { id, text, images, hasFailed: true, ...known };
  });

type ChatName = 'shop' | 'assistant';

/** What waits in a chat. It stays there when the person leaves the screen, or the app. */
class Waiting {
  outgoing: readonly Outgoing[] = [];
  readonly inTurn = oneByOne();
  readonly listeners = new Set<() => void>();
  private restored?: Promise<void>;

  constructor(private name: ChatName) {}

  listen = (listener: () => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };
  has = (id: string) => this.outgoing.some((message) => message.id === id);

  show(outgoing: readonly Outgoing[]) {
    this.outgoing = outgoing;
    for (const listener of this.listeners) listener();
  }
  /** Without room on the phone it is kept only while the app runs. */
  async keep(outgoing: readonly Outgoing[]) {
    this.show(outgoing);
    await setLocalStorage(KEY_UNSENT_MESSAGES(this.name), outgoing).catch(() => {});
  }
  restore() {
    this.restored ??= getLocalStorage(KEY_UNSENT_MESSAGES(this.name)).then((kept) =>
      this.show([...readKept(kept).filter(({ id }) => !this.has(id)), ...this.outgoing]),
    );
    return this.restored;
  }
}

const waiting = { shop: new Waiting('shop'), assistant: new Waiting('assistant') };
/** Whoever signs in next has said none of it. */
export const forgetUnsent = () => {
  for (const box of Object.values(waiting)) box.show([]);
};

let lastId = 0;

/** Sends one message after the other. What fails stays, and can be sent again without the others. */
export function useOutbox(name: ChatName, chat: Chat): Outbox {
  const box = waiting[name];
  const { messages } = chat;
  const outgoing = useSyncExternalStore(box.listen, () => box.outgoing);
  const store = useEffectEvent(chat.store);
  const say = useEffectEvent(chat.say);
  const load = useEffectEvent(chat.load);
  const shown = useEffectEvent(() => messages);

  const discard = ({ images }: Outgoing) => images.forEach(pictures.discard);
  const drop = (message: Outgoing) => {
    void box.keep(box.outgoing.filter(({ id }) => id !== message.id));
    discard(message);
  };
  const settle = useEffectEvent(() => {
    const left = messages ? withoutArrived(outgoing, messages) : outgoing;
    if (left.length === outgoing.length) return;
    void box.keep(left);
    outgoing.filter(({ id }) => !box.has(id)).forEach(discard);
  });
  useEffect(() => void box.restore(), [box]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what has come and what waits are compared when either changes
  useEffect(() => settle(), [messages, outgoing]);

  const note = (id: string, changes: Partial<Outgoing>) =>
    box.keep(box.outgoing.map((other) => (other.id === id ? { ...other, ...changes } : other)));
  /** Its bubble stays until the service has sent it back: nobody shall think that it is lost, and say it again. */
  const comeBack = async (id: string) => {
    const isAwaited = () => box.has(id) && box.listeners.size > 0;
    for (let waited = 0; waited < ECHO && isAwaited(); waited += LOOK) await pause(LOOK);
    if (isAwaited()) await load().catch(() => {});
  };
  const deliver = async (message: Outgoing) => {
    const { id, text, images } = message;
    try {
      const newest = () => shown() ?? load();
      const before = message.before ?? (await newest()).slice(0, NEWEST).map((one) => one.id);
      const known = message.addresses ?? [];
      const addresses = known.length < images.length ? await store(images) : known;
      if (addresses.length < images.length) throw new Error('A picture was not stored');
      // Its sender may have signed out.
      if (!box.has(id)) return;
      await note(id, { addresses, before });
      await say({
        ...{ id, text, addresses, isRepeated: !!message.before },
        before: before.map((one) => ({ id: one })),
      });
      await comeBack(id);
      if (box.has(id)) drop(message);
    } catch {
      if (!box.has(id)) return;
      void note(id, { hasFailed: true });
      flashMessageShowError(translate('chat.notSent'));
    }
  };
  const add = (message: Outgoing) => {
    void box.keep([...box.outgoing.filter(({ id }) => id !== message.id), message]);
    void box.inTurn(() => deliver(message));
  };
  return {
    ...{ outgoing, drop },
    send(text, images = []) {
      const fresh = () => ({ id: `${Date.now()} ${++lastId}`, hasFailed: false });
      if (images.length) add({ ...fresh(), text: '', images });
      if (text) add({ ...fresh(), text, images: [] });
    },
    retry: (message) => add({ ...message, hasFailed: false }),
  };
}
