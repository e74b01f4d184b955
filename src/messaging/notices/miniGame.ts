import { KEY_CHECK_SAVE_MINI_GAME } from '../../app/constants/storageKeys';
import { equalVal } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { getLocalStorage, setLocalStorage } from '../../app/storage';
import { appStore } from '../../app/store';
import { readOneNotify } from './notices';
import { setShowNotifyEvent } from './slice';

/** `type` of a notice that invites to the store's game */
export const NOTIFY_TYPE_MINI_GAME = 1;
/** makes the store tab show the game above its goods */
export const STORE_OVERLAY_MINIGAME = 'SHOW_OVERLAY_MINIGAME';

interface Invitation {
  /** JSON text */
  data_notify_app?: string | null;
}

/** The event of the store to which a notice invites. */
export function storeEventOf({ data_notify_app }: Invitation): { id?: Id } | undefined {
  try {
    const event = JSON.parse(data_notify_app ?? '');
    return event?.type === 'notify_event' ? event : undefined;
  } catch {
    return undefined;
  }
}

/** An invitation comes as a push message and in the list of notices, which number it in their own ways. */
export const gameOf = (notice: Invitation & { id: Id | null }): Id =>
  storeEventOf(notice)?.id ?? notice.id ?? '';

/** Who of this phone's users has seen the newest invitation. */
interface MiniGameReadState {
  id: Id;
  users: { id: Id; is_read: boolean }[];
}

/**
 * Keeps the store tab marked until the user has looked at the game. It notes an invitation for him; with
 * `isCheck` it only looks whether one waits, with `isRead` he has seen it.
 */
export async function handleCheckReadMiniGame(
  isCheck = false,
  noticeId: Id = '',
  userId: Id = '',
  isRead = false,
) {
  const mark = (isWaiting: boolean) => appStore.dispatch(setShowNotifyEvent(isWaiting));
  const known = await getLocalStorage<MiniGameReadState>(KEY_CHECK_SAVE_MINI_GAME);
  const user = known?.users?.find(({ id }) => equalVal(id, userId));
  if (isCheck) {
    if (user && !user.is_read) mark(true);
    return;
  }
  if (isRead) {
    if (!known || !user) return;
    mark(false);
    const users = known.users.map((entry) =>
      equalVal(entry.id, userId) ? { ...entry, is_read: true } : entry,
    );
    return setLocalStorage(KEY_CHECK_SAVE_MINI_GAME, { ...known, users });
  }
  const isKnown = equalVal(known?.id, noticeId);
  if (isKnown && user?.is_read) return;
  mark(true);
  if (isKnown && user) return;
  const others = isKnown ? (known?.users ?? []) : [];
  await setLocalStorage(KEY_CHECK_SAVE_MINI_GAME, {
    id: noticeId,
    users: [...others, { id: userId, is_read: false }],
  });
}

/** The user has opened the event: neither the store's mark nor the notice of it waits for him any longer. */
export function markEventSeen() {
  const user = currentUser();
  if (!user) return;
  handleCheckReadMiniGame(false, '', user.id, true).catch(() => {});
  const notice = appStore.getState().notification.lastNotification;
  if (notice && equalVal(notice.type, NOTIFY_TYPE_MINI_GAME))
    readOneNotify(user.token_id, notice.id, user.phone);
}
