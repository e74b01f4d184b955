import { useCallback } from 'react';
import { useLoaded } from '../../components/fetched/useFetched';
import { keyOfPlaces, loadPlaces, type PlacesOf } from './requests';

/** What there is to choose from. Nobody knows the places in another one before that is chosen. */
export const usePlaces = ({ kind, within }: PlacesOf) =>
  useLoaded(
    ({ store }) => store.places[keyOfPlaces({ kind, within })],
    useCallback(async () => {
      if (kind === 'province' || within !== undefined) await loadPlaces({ kind, within });
    }, [kind, within]),
  );
