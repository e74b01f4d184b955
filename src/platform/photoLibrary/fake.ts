import type { PhotoLibrary } from './types';

export const saved: { address: string; album?: string }[] = [];
export const answer = { isAllowed: true };

export const photoLibrary = {
  async save(address, album?) {
    if (!answer.isAllowed) throw new Error('Refused');
    saved.push({ address, album });
  },
} satisfies PhotoLibrary;
