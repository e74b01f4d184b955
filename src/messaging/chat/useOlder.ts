import { type Dispatch, type SetStateAction, useEffectEvent, useRef } from 'react';
import { usePages } from '../../components/fetched/usePagedList';
import { type ChatMessage, join } from './messages';

interface OlderOptions {
  /** newest first; null until the newest have come */
  messages: readonly ChatMessage[] | null;
  setMessages: Dispatch<SetStateAction<ChatMessage[] | null>>;
  /** as many as a page holds */
  full: number;
  /** Gives those before the oldest one that is known. The newest were page 1. */
  read: (oldest: ChatMessage, page: number) => Promise<ChatMessage[]>;
}

/** Reads a conversation backwards, page by page. */
export function useOlder({ messages, setMessages, full, read }: OlderOptions) {
  const before = useRef<ChatMessage>(undefined);
  const load = useEffectEvent(async (page: number) => {
    const oldest = messages?.at(-1);
    before.current = oldest;
    return { data: oldest && (await read(oldest, page)) };
  });
  const { more, isReadingOn, reopen } = usePages<ChatMessage>({
    ...{ full, from: { load, next: 2 } },
    // After a new start of the conversation there would be a gap before them.
    take: (older) =>
      setMessages((known) =>
        known && known.at(-1)?.id === before.current?.id ? join(known, older) : known,
      ),
    // The next scroll tries again.
    onFailure: () => {},
  });
  return {
    /** A conversation that fills no page has nothing older. */
    loadOlder: () => void ((messages?.length ?? 0) >= full && more()),
    isLoadingOlder: isReadingOn,
    /** The newest have taken the place of all. */
    reopen,
  };
}
