import { useEffect, useRef, useState } from 'react';
import { createSocketConnection } from '../../app/bearerToken';
import { flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { uploadFile } from '../../app/server/userRequests';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import { filesOf } from '../parts/PickedPictures';
import { type ChatMessage, join } from './messages';
import {
  getMessageChatRoom,
  getRoomMeAndSovelan,
  type NewShopMessage,
  PAGE,
  postNewChatRoom,
  postNewMessage,
  readMessage,
} from './shopChat';

async function findRoom(): Promise<Id | undefined> {
  const known = await getRoomMeAndSovelan();
  if (known?.data?.id) return known.data.id;
  const { data, error, message } = await postNewChatRoom();
  if (error) throw message;
  return data;
}

/** The conversation with the shop, while its screen is open. */
export function useShopChat() {
  const userId = useAppSelector(() => currentUser()?.id);
  const [messages, setMessages] = useState<ChatMessage[]>([]);
  const [line, setLine] = useState<'opening' | 'open' | 'broken'>('opening');
  const [attempt, setAttempt] = useState(0);
  const [isLoadingOlder, setLoadingOlder] = useState(false);
  const room = useRef<Id | undefined>(undefined);
  /** the last page of the history, and whether there may be more */
  const history = useRef({ page: 1, hasMore: true });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt opens a new connection
  useEffect(() => {
    if (userId === undefined) return;
    setLine('opening');
    const socket = createSocketConnection(userId);
    let isOver = false;
    /** what was said since the connection opened, newest first: the history may miss it */
    let fresh: ChatMessage[] = [];

    const enter = async () => {
      setLine('open');
      fresh = [];
      try {
        room.current = await findRoom();
        if (isOver || room.current === undefined) return;
        socket.emit('join_room', { room_id: room.current });
        const { data } = await getMessageChatRoom(room.current, 1, PAGE);
        if (isOver || !data) return;
        const newest = data.map((message) => readMessage(message, userId));
        history.current = { page: 1, hasMore: data.length === PAGE };
        setMessages(join(fresh, newest));
      } catch (error) {
        if (!isOver) flashMessageShowError(error);
      }
    };
    const hear = (event: { data?: NewShopMessage } | null) => {
      const data = event?.data;
      if (!data || room.current === undefined || !equalVal(data.conversation_id, room.current))
        return;
      const message = readMessage(data, userId);
      fresh = [message, ...fresh];
      setMessages((known) => join([message], known));
    };
    socket.on('connect', enter);
    socket.on('revecive', hear);
    socket.on('connect_error', () => setLine('broken'));
    // After that it does not try again by itself.
    socket.on('disconnect', (reason) => {
      if (reason === 'io server disconnect') setLine('broken');
    });
    return () => {
      isOver = true;
      room.current = undefined;
      socket.off();
      socket.disconnect();
    };
  }, [userId, attempt]);

  const loadOlder = async () => {
    const oldest = messages.at(-1);
    if (!oldest || !room.current || !history.current.hasMore || isLoadingOlder) return;
    const page = history.current.page + 1;
    setLoadingOlder(true);
    try {
      const { data } = await getMessageChatRoom(room.current, page, PAGE, oldest.time);
      if (data && userId !== undefined) {
        const older = data.map((message) => readMessage(message, userId));
        setMessages((known) => join(known, older));
        history.current = { page, hasMore: data.length === PAGE };
      }
    } catch {
      // The next scroll tries again.
    }
    setLoadingOlder(false);
  };

  /** The message shows when the service sends it to the room. */
  const send = async (text: string, pictures: readonly string[]) => {
    const user = currentUser();
    if (!user || room.current === undefined) throw new Error('There is no room');
    const to = room.current;
    if (pictures.length) {
      const { data } = await uploadFile(filesOf(pictures), user.id);
      for (const { urlImage } of data) await postNewMessage(to, urlImage, 'image', user, messages);
    }
    if (text) await postNewMessage(to, text, 'text', user, messages);
  };

  return {
    ...{ messages, line, isLoadingOlder, loadOlder, send },
    reconnect: () => setAttempt(attempt + 1),
  };
}
