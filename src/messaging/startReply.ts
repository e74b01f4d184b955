import { equalVal } from '../app/helpers/values';
import type { HomeInitReply } from '../app/start';
import { appStore } from '../app/store';
import { type NoticeRecord, setDataShowModalNotify, setNotificationList } from './slices';

/** Older notices never open by themselves. */
const POPUP_SINCE = new Date('2022-09-23').getTime();

/** The first picture of a notice, whose list of pictures is JSON text. */
export function firstPicture(image: string | undefined): string | null {
  try {
    const pictures = JSON.parse(image ?? '');
    return Array.isArray(pictures) ? (pictures[0] ?? null) : null;
  } catch {
    return null;
  }
}

/** Takes the newest notice: it counts as unread, and opens once when the user has not seen it. */
export function takeNewestNotice({ dataPopup }: HomeInitReply) {
  const notice = dataPopup?.dataLastNotifyApp as NoticeRecord | null | undefined;
  if (!notice || equalVal(notice.is_read, 1)) {
    appStore.dispatch(setNotificationList(null));
    return;
  }
  const created = new Date(notice.timecreate.replace(' ', 'T')).getTime();
  if (created > POPUP_SINCE && equalVal(notice.is_read, 0) && equalVal(notice.is_ignore, 0))
    appStore.dispatch(
      setDataShowModalNotify(
        notice.title,
        notice.content,
        firstPicture(notice.image),
        notice.id,
        false,
        notice.data_notify_app,
        notice.user_id,
      ),
    );
  appStore.dispatch(setNotificationList(null, 1, false, notice.title, notice));
}
