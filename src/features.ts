import { account } from './account/feature';
import type { Feature } from './feature';
import { house } from './house/feature';

/** Everything the app is made of. */
export const features: readonly Feature[] = [account, house];
