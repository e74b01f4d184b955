import type { UseInfiniteQueryResult } from '@tanstack/react-query';
import { flashMessageShowError } from '../app/messages/flash';
import type { StoreVideo } from './records';

type VideosQuery = UseInfiniteQueryResult<StoreVideo[]>;

/** Loads further videos into a list. Resolves to true if this has shown that there are none left. Reports errors. */
export async function loadMoreVideos(query: VideosQuery): Promise<boolean> {
  if (!query.hasNextPage || query.isFetching) return false;
  // Continue until a page contains new videos. If the list didn't grow, the pager would never request another page.
  let latest: VideosQuery;
  do {
    latest = await query.fetchNextPage();
    if (latest.error) {
      flashMessageShowError(latest.error);
      return false;
    }
  } while (latest.hasNextPage && latest.data?.length === query.data?.length);
  return !latest.hasNextPage;
}
