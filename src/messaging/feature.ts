import type { Feature } from '../feature';
import { BotStatusReducer, NotificationReducer } from './slices';
import { takeNewestNotice } from './startReply';

export const messaging = {
  slices: { notification: NotificationReducer, BotStatusReducer },
  onStartReply: takeNewestNotice,
} satisfies Feature;
