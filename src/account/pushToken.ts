import { KEY_PUSH_TO_FORGET, TOKEN_FIREBASE_USER } from '../app/constants/storageKeys';
import type { JobType } from '../app/outbox/job';
import { addJob, cancelJob, isRefusal } from '../app/outbox/outbox';
import { pendingJobs } from '../app/outbox/slice';
import type { UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { getText, removeText, setText } from '../app/storage';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { push } from '../platform/push';
import { updateProfile } from './requests';

// The push service identifies this phone and its subscriptions by a token, which the server stores for its user.

/** Deletes the token of a user who has signed out, so that the next user doesn't get their notifications. */
export const deletePushToken: JobType<{ session?: string }> = {
  name: 'deletePushToken',
  key: () => 'pushToken',
  needsNoSession: true,
  async run({ data: { session } }) {
    await push.deleteToken();
    if (!session) return;
    await updateProfile({ token_fb: '' }, session).catch((error) => {
      // The session has ended, because the user has signed in on another phone, which has its own token.
      if (!isRefusal(error)) throw error;
    });
  },
  title: () => translate('job.deletePushToken'),
};

/** Registers this phone for the notifications of the signed-in user. */
export const registerPushToken: JobType<object> = {
  name: 'registerPushToken',
  key: () => 'pushToken',
  async run() {
    if (appStore.getState().outbox.jobs.some(({ type }) => type === deletePushToken.name))
      throw new Error('The previous token is not deleted yet');
    const token = await push.getToken();
    const session = currentUser()?.token_id;
    if (!session) throw new Error('Signed out');
    await updateProfile({ token_fb: token }, session);
    await setText(TOKEN_FIREBASE_USER, token);
  },
  title: () => translate('job.registerPushToken'),
};

export async function forgetPushToken({ id, token_id }: UserRecord) {
  await Promise.all(pendingJobs(registerPushToken).map(cancelJob));
  await addJob(deletePushToken, { session: token_id }, { userId: id });
}

/** Registers this phone, unless that was done before. */
export async function registerForPush() {
  if ((await getText(TOKEN_FIREBASE_USER)) || pendingJobs(registerPushToken).length > 0) return;
  // There is nothing that the user could do about a failure.
  await addJob(registerPushToken, {}, { onEnd: () => true });
}

/** Earlier versions of the app stored only that the token must be deleted. */
export async function restorePushTokenToDelete() {
  if (!(await getText(KEY_PUSH_TO_FORGET))) return;
  void addJob(deletePushToken, {});
  await removeText(KEY_PUSH_TO_FORGET);
}
