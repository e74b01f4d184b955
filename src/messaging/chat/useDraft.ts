import { useEffect, useState } from 'react';
import { currentUser } from '../../app/session';
import type { ChatName } from './history';

interface Draft {
  text: string;
  /** local URIs */
  pictures: string[];
}

/** What has not been sent yet, by user, chat and part. */
const drafts = new Map<string, Draft[keyof Draft]>();

/** Like `useState`, but keeps the text or the pictures when the user leaves the chat. */
export function useDraft<Part extends keyof Draft>(
  chat: ChatName,
  part: Part,
  initial: Draft[Part],
) {
  const key = `${currentUser()?.id} ${chat} ${part}`;
  const [value, setValue] = useState(() => (drafts.get(key) as Draft[Part]) ?? initial);
  useEffect(() => {
    drafts.set(key, value);
  }, [key, value]);
  return [value, setValue] as const;
}
