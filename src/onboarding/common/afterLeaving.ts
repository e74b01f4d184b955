import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { currentHouse, currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import type { RunControl } from './useRun';

// A device that has taken its settings waits for no other set-up: it is saved also when the person leaves.

/** There is no page any more to tell it on. */
export const banners: RunControl = {
  restart: () => {},
  reach: () => {},
  fail: (text) => flashMessageShowError(text),
  complete: () => flashMessageShowSuccess(translate('configComplete')),
};

/** for whom a device is saved: one may sign out, or turn to another house, before that */
export const whose = () => `${currentUser()?.id} ${currentHouse()?.id}`;
