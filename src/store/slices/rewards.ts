import { put, slice } from '../../app/slice';
import type { StoreArticle, WheelPrize } from '../records';

/** What the store gives away. */
export const rewards = slice(
  {
    /** null until they are known */
    spinWheel: null as WheelPrize[] | null,
    /** 1: a shared post has brought something, which the lucky wheel has not counted yet */
    checkShareState: 0,
    /** articles that pay for being shared; null until they are known */
    post: null as StoreArticle[] | null,
  },
  {
    SET_DATA_SPIN_WHEEL: put('spinWheel'),
    SET_STATE_SHARE_STATE: put('checkShareState'),
    SET_LIST_POST_STORE: put('post'),
  },
);

export const setDataSpinWheel = (data: WheelPrize[]) => ({ type: 'SET_DATA_SPIN_WHEEL', data });
export const setStateShareState = (data: 0 | 1) => ({ type: 'SET_STATE_SHARE_STATE', data });
export const setListPostStore = (data: StoreArticle[]) => ({ type: 'SET_LIST_POST_STORE', data });
