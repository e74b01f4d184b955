import type { Feature } from '../feature';
import { accountEffects, accountReducer } from './slices/account';
import { userEffects, userReducer } from './slices/user';

export const account = {
  slices: { user: userReducer, account: accountReducer },
  effects: { ...userEffects, ...accountEffects },
} satisfies Feature;
