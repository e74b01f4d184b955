import type { Id, Numeric } from '../app/records';
import { put, slice } from '../app/slice';

/** A notice as the server lists it. */
export interface NoticeRecord {
  id: Id;
  title: string;
  content: string;
  full_content?: string;
  /** JSON text of a list of picture addresses */
  image?: string;
  is_read: Numeric;
  is_ignore: Numeric;
  timecreate: string;
  type?: number;
  data_notify_app?: string;
  user_id?: Id;
}

export interface NotifyModalData {
  title: string;
  body: string;
  imgLink?: string | null;
  id: Id | null;
  data_notify_app: string | null;
  user_id: Id;
}

export interface NotificationState {
  /** newest first; null while only the newest one is known */
  notificationList: NoticeRecord[] | null;
  numNotificationNotRead: number;
  isLoading: boolean;
  dataShowModal: NotifyModalData | null;
  title: string;
  lastNotification: NoticeRecord | null;
  /** an unread notice of a store event waits: the store tab is marked */
  notifyEvent: boolean;
}

declare module '../app/store' {
  interface RootState {
    notification: NotificationState;
    BotStatusReducer: typeof greetingOfBot;
  }
}

export const NotificationReducer = slice<NotificationState>(
  {
    notificationList: [],
    numNotificationNotRead: 0,
    isLoading: false,
    dataShowModal: null,
    title: '',
    lastNotification: null,
    notifyEvent: false,
  },
  {
    SET_NOTIFICATION_LIST: (state, action: ReturnType<typeof setNotificationList>) => ({
      ...state,
      notificationList: action.notificationList,
      numNotificationNotRead: action.numNotificationNotRead,
      isLoading: action.isLoading,
      title: action.title,
      lastNotification: action.notification,
    }),
    SET_NUM_NOTIFICATION_NOT_READ: put('numNotificationNotRead', 'numNotificationNotRead'),
    SET_LOADING_NOTIFICATION: put('isLoading', 'isLoading'),
    SET_DATA_MODAL_NOTIFICATION: put('dataShowModal', 'dataShowModal'),
    SET_DATA_NOTIFICATION_EVENT: put('notifyEvent'),
  },
);

export const setNotificationList = (
  notificationList: NoticeRecord[] | null,
  numNotificationNotRead = 0,
  isLoading = false,
  title = '',
  notification: NoticeRecord | null = null,
) => ({
  type: 'SET_NOTIFICATION_LIST',
  notificationList,
  numNotificationNotRead,
  isLoading,
  title,
  notification,
});
export const setNumNotificationNotRead = (numNotificationNotRead: number) => ({
  type: 'SET_NUM_NOTIFICATION_NOT_READ',
  numNotificationNotRead,
});
export const setLoadingNotification = (isLoading: boolean) => ({
  type: 'SET_LOADING_NOTIFICATION',
  isLoading,
});
export const setDataShowModalNotify = (
  title = '',
  body = '',
  imgLink: string | null = null,
  id: Id | null = null,
  clear = false,
  data_notify_app: string | null = null,
  user_id: Id = '',
) => ({
  type: 'SET_DATA_MODAL_NOTIFICATION',
  dataShowModal: clear ? null : { title, body, imgLink, id, data_notify_app, user_id },
});
export const setShowNotifyEvent = (data: boolean) => ({
  type: 'SET_DATA_NOTIFICATION_EVENT',
  data,
});

const greetingOfBot = {
  statusType: 'BOT_STATUS_WEATHER',
  isVisible: true,
  content: {
    title: '',
    message: '',
    dataWeather: { temperature: '', humidity: '', condition: '', date: '', icon: 'cloud-sun' },
  },
  appearance: { lottieSource: 'weatherCheckLottie' },
};
export const BotStatusReducer = slice(greetingOfBot, {});
