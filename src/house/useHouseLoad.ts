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
  const error = useAppSelector(({ room }) => room.loadError);
  return {
    data: useAppSelector(knownHouses),
    error,
    isFetching: useAppSelector(({ room }) => room.isFetch) && !error,
    refetch: async () => void dispatch(fetchListRoom(options)),
  };
}
