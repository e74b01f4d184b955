import type { Feature } from '../feature';
import { forgetSessionIdChat } from './assistantSession';
import { BotStatusReducer, NotificationReducer } from './slices';
import { takeNewestNotice } from './startReply';

export const messaging = {
  slices: { notification: NotificationReducer, BotStatusReducer },
  onStartReply: takeNewestNotice,
  onSignOut: forgetSessionIdChat,
} satisfies Feature;
