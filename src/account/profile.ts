import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import { getAppName } from '../app/helpers/phone';
import type { UserRecord } from '../app/records';
import type { Params } from '../app/server/RequestClient';
import { uploadFile } from '../app/server/userRequests';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import { oneByOne } from '../app/waiting';
import { isUserDemo } from '../device/rights';
import { pictures } from '../platform/pictures';
import { updateProfile } from './requests';
import { renewUser } from './session';

/** Opens what changes the account. That of the demo belongs to everybody who tries the app: he hears why not. */
export const ofOwnAccount = (open: () => void) => () => {
  if (isUserDemo(currentUser())) flashMessageShowWarning(translate('sharedDemoAccount'));
  else open();
};

/** A change that failed; everything stays as it was. */
export const tellFailure = (error: unknown) =>
  flashMessageShowError(error, undefined, translate('has_an_error'));

const inTurn = oneByOne();

/** Changes the profile at the server, and then on this phone: one change after the other. */
const change = (...of: Parameters<typeof changeNow>) => inTurn(() => changeNow(...of));

async function changeNow(user: UserRecord, fields: Params, changes: Partial<UserRecord>) {
  await updateProfile(fields, user.token_id);
  // Meanwhile he may have signed out, and other fields may have changed.
  const now = currentUser();
  if (now?.token_id !== user.token_id) return;
  renewUser({ ...now, ...changes });
}

export const doChangerName = (user: UserRecord, name: string) => change(user, { name }, { name });
export const doChangerBirthday = (user: UserRecord, birth_day: string) =>
  change(user, { birth_day }, { birth_day });
export const doChangerSex = (user: UserRecord, sex: string) => change(user, { sex }, { sex });

/** Uploads a picture, whose file is then needed no more, and makes it the user's own. */
export async function doChangerAvatar(user: UserRecord, uri: string) {
  const file = { uri, type: 'image/jpg', name: `${getAppName()}_${Date.now()}.jpg` };
  try {
    const { data } = await uploadFile([file], user.id);
    const avatar = data[0]?.urlImage;
    if (!avatar) throw new Error('The server stored no picture');
    await change(user, { avatar_url: avatar }, { avatar });
  } finally {
    pictures.discard(uri);
  }
}
