import type { Reply } from '../app/records';
import { type Params, RequestClient } from '../app/server/RequestClient';
import { currentUser } from '../app/session';

/** A request about the user's houses or rooms, signed with his token. */
export const post = <T = unknown>(url: string, fields: Params): Promise<Reply<T>> =>
  RequestClient.post(url, { token_id: currentUser()?.token_id ?? '', ...fields });
