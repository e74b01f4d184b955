import { showAlert } from '../messages/alert';
import { AppError } from '../messages/errors';
import { type TextKey, translate } from '../texts/translate';
import type { Job, JobType } from './job';
import { isOwn, titleOf } from './jobTypes';
import { findUnstored } from './stored';

interface Refusal {
  heading?: TextKey;
  /** Names the change */
  title: string;
  /** A text for the user */
  reason: string;
}

/** Tells users about a refusal after the caller of `addJob` has stopped waiting, if necessary after the next sign-in. */
export const reportRefusal = {
  name: 'reportRefusal',
  key: () => 'refusals',
  title: () => undefined,
  run: async ({ data: { heading = 'outbox.refused', title, reason } }) =>
    showAlert({
      title: translate(heading),
      message: [title, reason].join('\n\n'),
      buttons: [{ text: translate('ok') }],
    }),
} satisfies JobType<Refusal>;

/** Asks about a change from before the user last signed in. Rejects if the user signs out without an answer. */
export const isStillWanted = (job: Job) =>
  new Promise<boolean>((resolve, reject) =>
    showAlert({
      title: translate('outbox.stillWanted'),
      message: [titleOf(job), translate('outbox.earlierSession')].join('\n\n'),
      cancelable: false,
      onDismiss: () => reject(new AppError('signedOut')),
      buttons: [
        { text: translate('outbox.discard'), style: 'cancel', onPress: () => resolve(false) },
        { text: translate('outbox.continue'), onPress: () => resolve(true) },
      ],
    }),
  );

/** Tells the user if closing the app would lose waiting changes. */
export async function warnIfNotStored() {
  const titles = (await findUnstored()).filter(isOwn).flatMap((job) => titleOf(job) ?? []);
  if (titles.length > 0)
    showAlert({
      title: translate('outbox.keepOpen'),
      message: [translate('outbox.notStored'), ...titles].join('\n\n'),
      buttons: [{ text: translate('ok') }],
    });
}
