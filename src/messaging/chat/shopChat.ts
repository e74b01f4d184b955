import { equalVal } from '../../app/helpers/values';
import type { Id, Numeric, UserRecord } from '../../app/records';
import { done, isNewIn, once } from '../../app/server/once';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { type ChatMessage, isSaid } from './messages';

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

/**
 * Says something once. The message itself comes back over the open connection. `known` are the messages of
 * before.
 */
export async function postNewMessage(
  conversation_id: Id,
  content: string,
  type: MessageType,
  { id, name, phone }: Pick<UserRecord, 'id' | 'name' | 'phone'>,
  known: readonly ChatMessage[],
) {
  const newest = async () =>
    ((await getMessageChatRoom(conversation_id, 1, PAGE)).data ?? []).map((message) =>
      readMessage(message, id),
    );
  done(
    await once({
      name: ['chat', conversation_id, type, content],
      send: () =>
        RequestClient.postBearerToken(ApiUrlTable.urlPostNewMessage(), {
          ...{ conversation_id, message: [content], type, name, phone },
        }),
      look: isNewIn(known, newest, (message) => isSaid(message, [content])),
    }),
  );
}
