import { equalVal } from '../../app/helpers/values';
import type { Id, Numeric, UserRecord } from '../../app/records';
import { done, isNewIn, once } from '../../app/server/once';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { type ChatMessage, isSaid } from './messages';
import type { Said } from './useOutbox';

/** stands for the shop among the members of a room */
const SHOP = '-1';

type MessageType = 'text' | 'image';

/** A message as the service sends it: its text has one name in the history and another when it is new. */
export interface ShopMessage {
  id: Id;
  user_id: Id;
  messageContents?: { content?: string }[] | null;
  message_content?: { content?: string }[] | null;
  created_at: string;
  type: MessageType;
}
export interface NewShopMessage extends ShopMessage {
  /** its room */
  conversation_id: Id;
}

export function readMessage(message: ShopMessage, userId: Id): ChatMessage {
  const [first] = message.messageContents ?? message.message_content ?? [];
  const content = first?.content ?? '';
  const isPicture = message.type === 'image';
  return {
    id: String(message.id),
    isOwn: equalVal(message.user_id, userId),
    text: isPicture ? '' : content,
    images: isPicture ? [content] : [],
    time: message.created_at,
  };
}

/** The room that the user shares with the shop; without `data` there is none yet. */
export const getRoomMeAndSovelan = () =>
  RequestClient.getBearerToken<{ data?: { id: Numeric } | null } | null>(
    ApiUrlTable.urlCheckGetRoomChat(SHOP),
  );

/** Opens a room; gives its id in `data`, or tells why not. */
export const postNewChatRoom = (name = '', userIds: readonly string[] = [SHOP]) =>
  RequestClient.postBearerToken<{ data?: Numeric; error?: unknown; message?: string }>(
    ApiUrlTable.urlPostNewRoomChat(),
    { name: name || null, user_ids: userIds },
  );

/** Newest first. What is older than `cursor`, the time of the oldest message that is known. */
export const getMessageChatRoom = (room: Id, page: number, size: number, cursor = '') =>
  RequestClient.getBearerToken<{ data?: ShopMessage[] | null }>(
    ApiUrlTable.urlGetMessage(null, room, page, size, cursor),
  );

/** messages that are loaded at once */
export const PAGE = 20;

/** A page of what was said in a room, newest first. */
export async function getMessages(room: Id, userId: Id, page = 1, cursor?: string) {
  const { data } = await getMessageChatRoom(room, page, PAGE, cursor);
  return (data ?? []).map((message) => readMessage(message, userId));
}

/** Says something once. The message itself comes back over the open connection. */
export async function postNewMessage(
  conversation_id: Id,
  { id, text, addresses, before, isRepeated }: Said,
  user: Pick<UserRecord, 'id' | 'name' | 'phone'>,
) {
  const content = text ? [text] : addresses;
  const { name, phone } = user;
  const fields = { conversation_id, message: content, type: text ? 'text' : 'image', name, phone };
  const newest = () => getMessages(conversation_id, user.id);
  done(
    await once({
      ...{ name: ['chat', id], isRepeated },
      send: () => RequestClient.postBearerToken(ApiUrlTable.urlPostNewMessage(), fields),
      look: isNewIn(before, newest, (message) => isSaid(message, content)),
    }),
  );
}
