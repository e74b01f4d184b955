import { appStore } from '../../app/store';
import type {} from './slices';

/**
 * Pings the broker, because its connection may be broken without having been closed. Resolves to whether the broker
 * replies.
 */
export const checkConnection = async (): Promise<boolean> =>
  (await appStore.getState().socket.socket?.check()) ?? false;
