import { slice } from '../app/slice';
import type { RewardPost } from './records';

const postInitial = { listPost: [] as RewardPost[] };
export const postReducer = slice(postInitial, {
  SET_LIST_POST: (state, { data }: { data?: readonly RewardPost[] }) =>
    data ? { listPost: [...data] } : state,
});

export const setListPost = (data: readonly RewardPost[]) => ({ type: 'SET_LIST_POST', data });

declare module '../app/store' {
  interface RootState {
    post: typeof postInitial;
  }
}
