/**
 * The keys of the phone's key-value storage. What lies under a key that begins with "sealed." is
 * encrypted at rest: every record that holds a token, a password, a broker login or a device's key. When the
 * user signs out, all keys are removed but those that `account/signOut.ts` lists as the phone's own.
 */
export const SEALED = 'sealed.';

// the session
export const KEY_DATA_USER = `${SEALED}user`;
export const KEY_STORE_ACCOUNT = `${SEALED}accounts`;
export const KEY_AUTH_LOGIN = `${SEALED}rememberedLogin`;
/** a code that was sent and waits to be typed in */
export const KEY_DATA_OTP = `${SEALED}pendingCode`;
export const KEY_DATA_USER_RIVOLOCK = `${SEALED}lockCloudLogin`;
/** what locks have learned and nobody else knows yet */
export const KEY_UNFINISHED_LOCKS = `${SEALED}unfinishedLocks`;
/** what people still have of devices that are no longer shared with them */
export const KEY_LEFT_SHARES = `${SEALED}leftShares`;
/** devices of others that the user also has in the clouds of their makers */
export const KEY_RECEIVED_ELSEWHERE = `${SEALED}receivedElsewhere`;
/** devices that were set up and that the server does not know yet */
export const KEY_UNSAVED_DEVICES = `${SEALED}unsavedDevices`;
export const KEY_DATA_SERVER_MQTT = `${SEALED}broker`;
export const KEY_DATA_SERVER_MQTT_V2 = `${SEALED}brokers`;
export const KEY_WIFI_LIST = `${SEALED}wifiList`;
/** where earlier versions kept it */
export const KEY_WIFI_LIST_PLAIN = 'wifiList';

// the cached house
export const KEY_DATA_ROOM = `${SEALED}rooms`;
export const KEY_DATA_HOUSE = `${SEALED}house`;
export const KEY_DATA_ALL_HOUSE = `${SEALED}houses`;

// start and look
export const LANGUAGE = 'language';
export const KEY_STORE_THEME = 'theme';
export const KEY_SAVE_STATE_LIGHT_DARK_MODE = 'themeFollowsSystem';
export const KEY_BACKGROUND_DATA = 'background';
export const KEY_BACKGROUND_DATA_CLONE = 'backgroundOfUser';
export const KEY_ONBOARDING = 'onboardingSeen';
/** a tile has told that it can be held */
export const KEY_HOLD_HINT = 'holdHintSeen';
export const KEY_WAS_SHOW_PERMISSION_DESCRIPTION = 'permissionIntroductionSeen';
export const KEY_DATA_SERVER_DOMAIN_ACTIVE = 'apiServer';

// settings
export const KEY_STORE_VIBRATE = 'vibrate';
export const KEY_DATA_SETTING_SHOW_WIFI = 'showWifi';
export const KEY_DATA_SETTING_SHOW_LUNAR_DAY = 'showLunarDay';
export const KEY_DATA_SETTING_STORE = 'showStore';
/** staff: which of the two stores shows */
export const CHECK_SHOW_NEW_STORE_LOCAL = 'newStore';
export const KEY_DATA_SHOW_CALENDAR = 'showCalendar';
// Unix seconds, as text: when a question was asked last
export const KEY_SAVE_LAST_TIME_SHOW_RATE_APP = 'ratingAsked';
export const KEY_SAVE_LAST_TIME_SHOW_SUGGEST_UPDATE_INFO = 'profileAsked';
export const BANNER_VISIBILITY_KEY = 'bannerVisibility';

// caches
export const KEY_DATA_ICON = 'icons';
export const KEY_DATA_WEATHER = 'weather';
export const KEY_DATA_BANNER_ONLY = 'banners';
export const KEY_DATA_BANNER_LANDING_ONLY = 'landingBanners';
export const KEY_HIDE_BANNER_HOME = 'hiddenBanners';
export const KEY_DATA_DEVICE_SUGGESTION = 'deviceSuggestions';
export const KEY_AFFILIATE_ID = 'affiliate';
export const KEY_CART_LEFTOVERS = 'cartLeftovers';
export const KEY_CHECK_SAVE_MINI_GAME = 'miniGame';
export const KEY_ACTIVE_COLLECTION_SUGGEST = 'collectionSuggestions';
export const KEY_CLIENT_ID = 'clientid';
/** by house, the topics on which its doors tell this phone that they move */
export const KEY_DOOR_TOPICS = 'sealed.doorTopics';
/** the phone still has the push address of somebody who has signed out */
export const KEY_PUSH_TO_FORGET = 'pushToForget';
export const TOKEN_FIREBASE_USER = `${SEALED}pushToken`;
/** whoever knows it reads the whole conversation with the assistant */
export const KEY_SESSION_CHAT_BOT = `${SEALED}assistantSession`;
/** what was said in a chat and has not arrived */
export const KEY_UNSENT_MESSAGES = (chat: string) => `${SEALED}unsent.${chat}`;
export const KEY_LIST_COLLECTION_SUGGEST_BY_HOUSE = (houseId: string | number) =>
  `suggestedCollections.${houseId}`;
/** id of the breaker or meter whose use the insights follow */
export const KEY_LIST_OPTIMAL_ELECTRIC_BY_HOUSE = (houseId: string | number) =>
  `optimalElectric.${houseId}`;
export const KEY_LIST_DEVICE_SUGGEST_BY_HOUSE = (houseId: string | number) =>
  `${SEALED}suggestedDevices.${houseId}`;

// with whom the user has shared something last
export const KEY_SHARED_USERS = `${SEALED}sharedUsers`;
export const KEY_SHARED_USERS_DOOR_DEVICE = `${SEALED}sharedUsersOfDoors`;
export const KEY_INVITED_USERS = `${SEALED}invitedUsers`;

// what the form of a rented room was filled with last
export const KEY_ROOM_NAME_HISTORY = 'room_name_history';
export const KEY_ROOM_PRICE_HISTORY = 'room_price_history';
export const KEY_ROOM_RATE_HISTORY = 'room_rate_history';
export const KEY_ROOM_WATER_HISTORY = 'room_water_history';
export const KEY_ROOM_BILL_DATE_HISTORY = 'room_bill_date_history';
export const KEY_ROOM_PAYMENT_DATE_HISTORY = 'room_payment_date_history';
export const KEY_EXTRA_COSTS_HISTORY = 'extra_costs_history';

// doors
export const KEY_DATA_TYPE_BIOMETRIC = 'biometricKind';
export const KEY_DATA_BIOMETRIC = 'doorBiometrics';
export const KEY_DATA_HINT_SDOOR = 'doorHints';
export const KEY_TIME_BACKGROUND = 'timeInBackground';

// the synchronous store, which the home-screen widgets and the car read too
export const KEY_CURRENT_USER = 'currentUser';
export const KEY_CURRENT_HOUSE_ID = 'currentHouseId';
export const KEY_COLLECTION_SUGGEST_CAR = 'collectionsForCar.';
export const KEY_SET_DEVICES_CAR = 'devicesForCar.';
/** set once the user has chosen the devices in the car himself */
export const KEY_IS_OWN_DEVICES_CAR = 'ownDevicesForCar.';

// the preferences that the Android widgets share with the app, and the keys in them
export const KEY_DATA_FOR_ANDROID_NATIVE = 'widgets';
export const KEY_DATA_USER_FOR_ANDROID_NATIVE = 'user';
export const KEY_DATA_LIST_ID_DEVICE_WIDGET_ANDROID = 'devices';
