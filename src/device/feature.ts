import type { Feature } from '../feature';
import { getMqttServer, restoreServers } from './mqtt/brokers';
import { logReducer, socketReducer } from './mqtt/slices';
import { en } from './texts/en';
import { ja } from './texts/ja';
import { lo } from './texts/lo';
import { vi } from './texts/vi';

/** What the device layer itself brings. */
export const device = {
  slices: { socket: socketReducer, log: logReducer },
  texts: { en: () => en, vi: () => vi, lo: () => lo, ja: () => ja },
  restore: restoreServers,
  onStartReply: ({ dataMqtt }) => getMqttServer(dataMqtt),
} satisfies Feature;
