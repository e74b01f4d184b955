import { shopRoomOf } from '../../simulator/server/shopChat';
import { accountOf, addJob, historyQuery, sendMessage, server } from '../app';
import type { Changes, State } from './changes';
import { dataOf } from './entries';

const TEXT = /^new \d/;
const count = (texts: readonly string[]): State => {
  const state: State = {};
  for (const text of texts)
    if (TEXT.test(text)) state[text] = [state[text], '1'].filter(Boolean).join();
  return state;
};
const shown = () =>
  (dataOf(historyQuery('shop'))?.pages ?? [])
    .flat()
    .flatMap(({ isOwn, text }) => (isOwn && text ? [text] : []));
const ask = (text: string) => addJob(sendMessage, { chat: 'shop', text, images: [] });

export const chat: Changes = {
  title: 'chat',
  queries: () => [historyQuery('shop')],
  shown: () => count(shown()),
  stored: async () => {
    const room = shopRoomOf(server.world, accountOf('Lan Tran'));
    return count((room?.messages ?? []).map(({ content }) => content));
  },
  uses: {
    'writes to the shop': {
      way: 'direct',
      tap: (n) => ({ wish: { [`new ${n}`]: '1' }, act: () => ask(`new ${n}`) }),
    },
  },
  others: {},
};
