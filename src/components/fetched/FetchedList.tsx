import type { ReactElement } from 'react';
import { LongList, type LongListProps } from '../lists/LongList';
import { EmptyState, StaleNotice, usePullToRefresh } from './FetchedView';
import { useRefetchOnFocus } from './fetched';
import { LoadingView } from './LoadingView';
import { loadNextPage, type PagedList } from './pages';

interface FetchedListProps<T extends object> extends Omit<LongListProps<T>, 'data'> {
  of: PagedList<T>;
  /** Shown for an empty list. */
  empty: string | ReactElement;
}

/**
 * Virtualised list of loaded data, with pull to refresh. Loads further pages while the user scrolls. Its header is also
 * shown while there are no entries.
 */
export function FetchedList<T extends object>({ of, empty, ...list }: FetchedListProps<T>) {
  useRefetchOnFocus(of);
  return (
    <>
      <LongList
        data={of.data ?? []}
        refreshControl={usePullToRefresh(of.refetch)}
        onEndReached={() => void loadNextPage(of)}
        ListEmptyComponent={<EmptyState of={of} text={empty} />}
        ListFooterComponent={of.isFetchingNextPage ? <LoadingView /> : null}
        {...list}
      />
      <StaleNotice of={of} />
    </>
  );
}
