import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import type { StoreArticle } from '../../store/records';
import { setListPostStore } from '../../store/slices/rewards';

/** All articles, each with whether the user has shared it. */
export const getAllListPostStore = (user_id: Id) =>
  RequestClient.post<StoreArticle[] | null>(ApiUrlTable.urlGetListArticle(), { user_id });

export const getArticle = (id: Id, user_id: Id) =>
  RequestClient.post<StoreArticle | null>(ApiUrlTable.urlGetArticleByID(), { id, user_id });

/** Reports that an article was shared, for which the store pays. Its answer says what, in `message`. */
export const sendShareStoreSuccess = (share: { user_id: Id; article_id: Id }) =>
  RequestClient.post(ApiUrlTable.urlShareArticle(), share);

/** Loads the list of articles. Tells whether that was possible; the person has heard of it if not. */
export async function loadArticles() {
  const { data } = await getAllListPostStore(currentUser()?.id ?? '');
  appStore.dispatch(setListPostStore(data ?? []));
}
