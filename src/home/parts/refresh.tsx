import { useEffect, useState } from 'react';
import { RefreshControl } from 'react-native';
import { appStore, useAppSelector } from '../../app/store';
import { useTheme } from '../../app/theme/theme';
import { type Refreshable, refreshHome } from '../life';

/** ms by which a load has begun that was asked for */
const LOAD_STARTS = 1200;

/** Brings everything up to date when somebody pulls the home screen down. */
export function useHomeRefresh(collectionSuggestRef: Refreshable) {
  const palette = useTheme();
  const isLoading = useAppSelector((state) => state.room.isFetch);
  const [isPulled, setPulled] = useState(false);
  useEffect(() => {
    if (!isLoading) setPulled(false);
  }, [isLoading]);
  return (
    <RefreshControl
      refreshing={isPulled}
      onRefresh={() => {
        setPulled(true);
        refreshHome(collectionSuggestRef);
        // In LAN mode the devices are asked, and nothing is loaded.
        setTimeout(() => setPulled(appStore.getState().room.isFetch), LOAD_STARTS);
      }}
      colors={[palette.main]}
      tintColor={palette.main}
    />
  );
}
