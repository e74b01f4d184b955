import { slice } from '../app/slice';

const postInitial = { listPost: [] as unknown[] };
export const postReducer = slice(postInitial, {});

declare module '../app/store' {
  interface RootState {
    post: typeof postInitial;
  }
}
