import { put, slice } from '../../app/slice';

/** `code`: of a lucky draw, not yet shown to the person who has won it */
const gameWithRewardInitial = { code: null as string | null };
export const gameWithRewardReducer = slice(gameWithRewardInitial, {
  SET_CODE_GAME_WITH_REWARD: put('code'),
});

export const setCodeGameWithReward = (data: string | null) => ({
  type: 'SET_CODE_GAME_WITH_REWARD',
  data,
});

declare module '../../app/store' {
  interface RootState {
    gameWithReward: typeof gameWithRewardInitial;
  }
}
