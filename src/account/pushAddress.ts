import { KEY_PUSH_TO_FORGET } from '../app/constants/storageKeys';
import { getText, removeText, setText } from '../app/storage';
import { push } from '../platform/push';

// The push service reaches this phone under an address, with all topics that were joined under it. Without a
// network the phone cannot give it up: that is noted, and done before the next user gets an address of his own.

/** Gives up the address of a user who signs out. */
export async function forgetPushAddress() {
  await setText(KEY_PUSH_TO_FORGET, '1');
  await push.deleteToken();
  await removeText(KEY_PUSH_TO_FORGET);
}

/** Gives up the address that an earlier user has left behind; fails as long as there is no network. */
export async function forgetOldPushAddress() {
  if (await getText(KEY_PUSH_TO_FORGET)) await forgetPushAddress();
}
