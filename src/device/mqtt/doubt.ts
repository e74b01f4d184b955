import { appStore } from '../../app/store';
import type {} from './slices';

/** A device does not answer: either it is gone, or the connection to the broker is, and nobody has told. */
export const doubtConnection = () => appStore.getState().socket.socket?.check();
