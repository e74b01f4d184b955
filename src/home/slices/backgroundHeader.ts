import { put, slice } from '../../app/slice';

interface BackgroundHeaderState {
  /** the header shows the picture of a server event, not the user's own */
  isBackgroundFromServer: boolean;
}

declare module '../../app/store' {
  interface RootState {
    backgroundHeader: BackgroundHeaderState;
  }
}

export const headerBackgroundReducer = slice<BackgroundHeaderState>(
  { isBackgroundFromServer: false },
  { SET_HEADER_BACKGROUND: put('isBackgroundFromServer') },
);

export const setBackgroundHeader = (data: boolean) => ({ type: 'SET_HEADER_BACKGROUND', data });
