import { put, slice } from '../slice';

/** Set-up of a device over its own access point. */
interface ApConfigState {
  isShowButtonSave: boolean;
  loadingSave: boolean;
}

declare module '../store' {
  interface RootState {
    apConfig: ApConfigState;
  }
}

export const apConfigReducer = slice<ApConfigState>(
  { isShowButtonSave: false, loadingSave: false },
  { SET_STATE_BUTTON_SAVE: put('isShowButtonSave'), SET_LOADING_SAVE: put('loadingSave') },
);

export const setShowButton = (data: boolean) => ({ type: 'SET_STATE_BUTTON_SAVE', data });
export const setLoadingSave = (data: boolean) => ({ type: 'SET_LOADING_SAVE', data });
