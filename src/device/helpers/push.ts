import { TOKEN_FIREBASE_USER } from '../../app/constants/storageKeys';
import { convertTopicTopicFirebase } from '../../app/helpers/bytes';
import type { DeviceRecord, Id } from '../../app/records';
import { getText, removeText } from '../../app/storage';
import { push } from '../../platform/push';

/** The address under which the server reaches this phone for the signed-in user. */
export const getTokenFirebaseInStorage = (key = TOKEN_FIREBASE_USER) => getText(key);
export const removeTokenFirebaseInStorage = (key = TOKEN_FIREBASE_USER) => removeText(key);

/** Lets a device notify this phone. Without a connection the next load of the house tries again. */
export const subTopicFirebase = (device: DeviceRecord, _userId?: Id) =>
  push.subscribe(convertTopicTopicFirebase(device.topicpub)).catch(() => {});
