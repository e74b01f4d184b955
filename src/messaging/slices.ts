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

interface NotificationState {
  /** newest first; null while only the newest one is known */
  /** null until they are known */
  notificationList: NoticeRecord[] | null;
  numNotificationNotRead: number;
  dataShowModal: NotifyModalData | null;
  title: string;
  lastNotification: NoticeRecord | null;
  /** an unread notice of a store event waits: the store tab is marked */
  notifyEvent: boolean;
}

declare module '../app/store' {
  interface RootState {
    notification: NotificationState;
    BotStatusReducer: BotState;
  }
}

export const NotificationReducer = slice<NotificationState>(
  {
    notificationList: null,
    numNotificationNotRead: 0,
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
      title: action.title,
      lastNotification: action.notification,
    }),
    SET_NUM_NOTIFICATION_NOT_READ: put('numNotificationNotRead', 'numNotificationNotRead'),
    SET_DATA_MODAL_NOTIFICATION: put('dataShowModal', 'dataShowModal'),
    SET_DATA_NOTIFICATION_EVENT: put('notifyEvent'),
  },
);

export const setNotificationList = (
  notificationList: NoticeRecord[] | null,
  numNotificationNotRead = 0,
  title = '',
  notification: NoticeRecord | null = null,
) => ({
  type: 'SET_NOTIFICATION_LIST',
  notificationList,
  numNotificationNotRead,
  title,
  notification,
});
export const setNumNotificationNotRead = (numNotificationNotRead: number) => ({
  type: 'SET_NUM_NOTIFICATION_NOT_READ',
  numNotificationNotRead,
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

/** What the assistant wants to tell, by which it looks different. */
export const BOT_STATUS = {
  GREETING: 'BOT_STATUS_GREETING',
  WEATHER: 'BOT_STATUS_WEATHER',
  ALERT: 'BOT_STATUS_ALERT',
  NOTIFICATION: 'BOT_STATUS_NOTIFICATION',
  NETWORK_DISCONNECTED: 'BOT_STATUS_NETWORK_DISCONNECTED',
  HIDDEN: 'BOT_STATUS_HIDDEN',
} as const;
type BotStatus = (typeof BOT_STATUS)[keyof typeof BOT_STATUS];

/** Names of moving pictures in `ImageRegistry`. A hidden assistant keeps the one that it had. */
const animations = {
  BOT_STATUS_GREETING: 'helloLottie',
  BOT_STATUS_WEATHER: 'weatherCheckLottie',
  BOT_STATUS_ALERT: 'alertLottie',
  BOT_STATUS_NOTIFICATION: 'notificationLottie',
  BOT_STATUS_NETWORK_DISCONNECTED: 'sleepLottie',
} as const;
type BotAnimation = (typeof animations)[keyof typeof animations];

interface BotState {
  statusType: BotStatus;
  isVisible: boolean;
  content: {
    title: string;
    message: string;
    dataWeather: Record<'temperature' | 'humidity' | 'condition' | 'date' | 'icon', string>;
  };
  appearance: { lottieSource: BotAnimation };
}

interface BotChange {
  statusType: BotStatus;
  content?: Partial<BotState['content']>;
  appearance?: Partial<BotState['appearance']>;
}

export const BotStatusReducer = slice<BotState>(
  {
    statusType: BOT_STATUS.WEATHER,
    isVisible: true,
    content: {
      title: '',
      message: '',
      dataWeather: { temperature: '', humidity: '', condition: '', date: '', icon: 'cloud-sun' },
    },
    appearance: { lottieSource: animations[BOT_STATUS.WEATHER] },
  },
  {
    CHANGE_BOT_STATUS: (state, { data }: ReturnType<typeof changeBotStatus>) => ({
      ...state,
      statusType: data.statusType,
      content: { ...state.content, ...data.content },
      appearance: {
        ...state.appearance,
        ...data.appearance,
        ...(data.statusType !== BOT_STATUS.HIDDEN && {
          lottieSource: animations[data.statusType],
        }),
      },
    }),
  },
);

export const changeBotStatus = (data: BotChange) => ({ type: 'CHANGE_BOT_STATUS', data });
