import { useAppDispatch, useAppSelector } from '../app/store';
import { fetchListRoom } from '../device/loading';

/**
 * The last load of the user's houses, which also loads the rooms and devices of the current one. For `EmptyState`, add
 * the `data` that the screen shows.
 */
export function useHouseLoad(caller: string) {
  const dispatch = useAppDispatch();
  return {
    isFetching: useAppSelector(({ room }) => room.isFetch),
    error: useAppSelector(({ room }) => room.loadError),
    refetch: async () => void dispatch(fetchListRoom(caller)),
  };
}
