import { openChannel } from '../radio';
import type { Mdns } from './types';

export const mdns = {
  browse: (service, found) => openChannel('mdns', service, { event: found, close: () => {} }).close,
} satisfies Mdns;
