import type { Feature } from '../feature';
import { forgetSessionIdChat } from './assistantSession';
import { handleCheckReadMiniGame } from './miniGame';
import { BotStatusReducer, NotificationReducer } from './slices';
import { takeNewestNotice } from './startReply';

export const messaging = {
  slices: { notification: NotificationReducer, BotStatusReducer },
  onStartReply: takeNewestNotice,
  onHomeOpen: ({ id }) => handleCheckReadMiniGame(true, '', id),
  onSignOut: forgetSessionIdChat,
} satisfies Feature;
