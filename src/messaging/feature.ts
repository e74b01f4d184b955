import type { Feature } from '../feature';
import { BotStatusReducer, NotificationReducer } from './slices';

export const messaging = {
  slices: { notification: NotificationReducer, BotStatusReducer },
} satisfies Feature;
