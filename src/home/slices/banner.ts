import { put, slice } from '../../app/slice';

export interface BannerState {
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

export const setValueVisibleBanner = (data: boolean) => ({
  type: 'SET_VALUE_VISIBLE_BANNER',
  data,
});
