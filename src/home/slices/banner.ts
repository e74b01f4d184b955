import { BANNER_VISIBILITY_KEY } from '../../app/constants/storageKeys';
import type { UserRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { put, slice } from '../../app/slice';
import { getLocalStorage } from '../../app/storage';
import { appStore } from '../../app/store';

interface BannerState {
  /** the banners of the home screen are shown */
  isVisible: boolean;
}

declare module '../../app/store' {
  interface RootState {
    banner: BannerState;
  }
}

export const BannerReducer = slice<BannerState>(
  { isVisible: true },
  { SET_VALUE_VISIBLE_BANNER: put('isVisible') },
);

const setValueVisibleBanner = (data: boolean) => ({
  type: 'SET_VALUE_VISIBLE_BANNER',
  data,
});

/** Shows or hides the banners as the user has chosen on this phone; who never chose sees them. */
export async function getDataVisibleBanner({ id }: UserRecord) {
  const choices = await getLocalStorage<Record<string, unknown>>(BANNER_VISIBILITY_KEY);
  if (currentUser()?.id !== id) return;
  appStore.dispatch(setValueVisibleBanner(choices?.[id] !== false));
}
