import { useEffect, useState } from 'react';
import { currentUser } from '../../app/session';
import type { ChatName } from './history';

/** Texts that have not been sent yet, by user and chat. */
const drafts = new Map<string, string>();

/** Like `useState`, but keeps the text when the user leaves the chat. */
export function useDraft(chat: ChatName) {
  const key = `${currentUser()?.id} ${chat}`;
  const [text, setText] = useState(() => drafts.get(key) ?? '');
  useEffect(() => {
    drafts.set(key, text);
  }, [key, text]);
  return [text, setText] as const;
}
