import { useEffect, useState } from 'react';
import { appStore, useAppSelector } from '../../app/store';
import { PullToRefresh } from '../../components/fetched/PullToRefresh';
import type { PullToRefreshProps } from '../../platform/pullToRefresh/types';
import { refreshHome } from '../life';

/** ms by which a load has begun that was asked for */
const LOAD_STARTS = 1200;

/** Brings everything up to date when somebody pulls the home screen down. */
export function HomeRefresh(ofList: Pick<PullToRefreshProps, 'offset' | 'style' | 'children'>) {
  const isLoading = useAppSelector((state) => state.room.isFetch);
  const [isPulled, setPulled] = useState(false);
  useEffect(() => {
    if (!isLoading) setPulled(false);
  }, [isLoading]);
  return (
    <PullToRefresh
      refreshing={isPulled}
      onRefresh={() => {
        setPulled(true);
        refreshHome();
        // In LAN mode the devices are asked, and nothing is loaded.
        setTimeout(() => setPulled(appStore.getState().room.isFetch), LOAD_STARTS);
      }}
      {...ofList}
    />
  );
}
