import {
  NOTIFY_TYPE_COLLECTION,
  NOTIFY_TYPE_DELETE_HOME_SHARE,
  NOTIFY_TYPE_DEVICE,
  NOTIFY_TYPE_HOME_TRANSFER,
  NOTIFY_TYPE_NOTIFY,
} from '../../app/constants/pushes';
import { getAppName, vibrateRun } from '../../app/helpers/phone';
import { equalVal } from '../../app/helpers/values';
import type { PushMessage } from '../../app/manifest';
import { currentHouse, currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { fetchDataCollection } from '../../automation/loading';
import { fetchListRoom } from '../../device/loading';
import { setStateTransferHouse } from '../../house/slices/house';
import { notices } from '../../platform/notices';
import { getListNotificationByPhone } from './notices';
import { handlerNotify } from './routing';
import { type NotifyModalData, setDataShowModalNotify } from './slice';

const { dispatch } = appStore;

/** ms between the looks for what a push message is about: the app may have been away for long */
const AFTER_RETURN = 2000;

/** Puts a notice into the phone's list. A tap on it opens what the message is about. */
export function onPushLocalNotify(
  message: string | undefined,
  title: string | undefined,
  about: Pick<PushMessage, 'data'> & Partial<PushMessage>,
) {
  if (!message && !title) return;
  const body = message ?? '';
  const subtitle = `${getAppName()} thông báo`;
  const data = { ...about, run: true };
  notices.post({ title: title ?? '', body, subtitle, data }).catch(() => {});
}

const postNotice = (message: PushMessage) =>
  onPushLocalNotify(message.body, message.title, message);

/** What opens above all screens, for a message that asks for it. */
export function handlerDataShowModalForTypeNotify({
  title = '',
  body = '',
  imageUrl = '',
  data,
}: PushMessage): NotifyModalData | null {
  if (!data.is_show_popup) return null;
  const { id = null, data_notify_app = null, user_id = '' } = data;
  return { title, body, imgLink: imageUrl, id, data_notify_app, user_id };
}

let hasReloadedScenes = false;

/** The first automation that runs may be a new one. */
function reloadScenesOnce({ data }: PushMessage) {
  if (hasReloadedScenes || data.notifyType !== NOTIFY_TYPE_COLLECTION) return;
  hasReloadedScenes = true;
  void fetchDataCollection();
}

/** The maker's own notices may open by themselves, and are counted at once. */
function showNews(message: PushMessage) {
  const popup = handlerDataShowModalForTypeNotify(message);
  if (popup) {
    const { title, body, imgLink, id, data_notify_app, user_id } = popup;
    dispatch(setDataShowModalNotify(title, body, imgLink, id, false, data_notify_app, user_id));
  } else postNotice(message);
  const user = currentUser();
  if (user) getListNotificationByPhone(user.phone, false).catch(() => {});
}

/** A message has arrived while the app is open. */
function announce(message: PushMessage) {
  const { notifyType, home_id } = message.data;
  if (notifyType === NOTIFY_TYPE_HOME_TRANSFER) dispatch(setStateTransferHouse(true));
  // What opens over the screen needs no banner above it that says the same.
  if (notifyType === NOTIFY_TYPE_NOTIFY) return showNews(message);
  postNotice(message);
  vibrateRun();
  if (notifyType === NOTIFY_TYPE_DELETE_HOME_SHARE && equalVal(home_id, currentHouse()?.id))
    dispatch(fetchListRoom('house share ended'));
}

/** The user has tapped the notice of a message. */
function follow({ data, from, isLocal }: PushMessage) {
  const isOwnDoing =
    data.notifyType === NOTIFY_TYPE_DEVICE &&
    data.userId !== undefined &&
    equalVal(data.userId, currentUser()?.id);
  if (isLocal && isOwnDoing) return;
  vibrateRun();
  handlerNotify(data, from, isLocal ? undefined : AFTER_RETURN);
}

const isText = (value: unknown) => typeof value === 'string';

/** What came with it, without anything that is no text: it ends up on screen and in requests. */
function textsOf({ title, body, imageUrl, from, data, ...how }: PushMessage): PushMessage {
  const texts = Object.entries({ title, body, imageUrl, from }).filter(([, text]) => isText(text));
  const told = Object.entries(data ?? {}).filter(([, text]) => isText(text));
  return { ...how, ...Object.fromEntries(texts), data: Object.fromEntries(told) };
}

export function takePush(given: PushMessage): true {
  const message = textsOf(given);
  reloadScenesOnce(message);
  if (message.isTapped) follow(message);
  else announce(message);
  return true;
}
