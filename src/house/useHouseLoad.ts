import type { HouseRecord } from '../app/records';
import { type RootState, useAppDispatch, useAppSelector } from '../app/store';
import { fetchListRoom, type LoadOptions } from '../device/house/loading';

/** The user's houses. Unknown (null) while the first house has been added but can't be opened yet. */
function knownHouses({ house: { house, allHouse } }: RootState): HouseRecord[] | null {
  return !house && allHouse?.some(({ isPending }) => isPending) ? null : allHouse;
}

/** The last load of the user's houses, which also loads the rooms and devices of the current one. */
export function useHouseLoad(options?: LoadOptions) {
  const dispatch = useAppDispatch();
  const data = useAppSelector(knownHouses);
  const error = useAppSelector(({ room }) => room.loadError);
  const isFetching = useAppSelector(({ room }) => room.isFetch);
  return {
    data,
    error,
    // After a sign-in, the first page appears before the load has begun.
    isFetching: !error && (isFetching || !data),
    refetch: async () => void dispatch(fetchListRoom(options)),
  };
}
