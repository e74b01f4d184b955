import { openChannel } from '../radio';
import { lockSdkOver } from './steps';
import type { LockSdk } from './types';

export const lockSdk = lockSdkOver((call, on) => openChannel('locks', call, on)) satisfies LockSdk;
