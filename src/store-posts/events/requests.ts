import type { Id } from '../../app/records';
import { done, once } from '../../app/server/once';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentUser } from '../../app/session';
import type { CatalogueItem } from '../../store/catalogue/items';

/** A draw that the store announces. */
export interface StoreEvent extends CatalogueItem {
  video_link?: string;
  /** what is shared */
  content?: string;
}

/** The code with which a user takes part, if he does. */
export const getCodeEventStore = (user_id: Id, key_id: Id) =>
  RequestClient.post<{ code: string } | null>(ApiUrlTable.urlGetMyCodeEvent(), { user_id, key_id });

/** Asks for a code; the answer says in `messages` what has come of it. */
export async function addCodeEventStore(key_id: Id): Promise<{ messages?: string }> {
  const { id = '', phone = '', name = '' } = currentUser() ?? {};
  return done(
    await once({
      name: ['event', key_id],
      send: () =>
        RequestClient.post(ApiUrlTable.urlAddCodeEvent(), {
          ...{ user_id: id, code: id },
          ...{ phone, key_id, name },
        }),
      look: async () => !!(await getCodeEventStore(id, key_id)).data?.code,
    }),
  ) as { messages?: string };
}
