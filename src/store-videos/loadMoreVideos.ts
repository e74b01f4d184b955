import type { UseInfiniteQueryResult } from '@tanstack/react-query';
import { flashMessageShowError } from '../app/messages/flash';
import { loadNextPage } from '../components/fetched/pages';
import type { StoreVideo } from './records';

/** Loads further videos into a list. Resolves to true if this has shown that there are none left. Reports errors. */
export async function loadMoreVideos(query: UseInfiniteQueryResult<StoreVideo[]>) {
  if (!query.hasNextPage || query.isFetching) return false;
  const { error, hasNextPage } = await loadNextPage(query);
  if (error) flashMessageShowError(error);
  return !hasNextPage;
}
