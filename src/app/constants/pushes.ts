/** `notifyType` of a push message: what has happened. The server sends these words. */
export const NOTIFY_TYPE_DEVICE = 'DEVICE';
/** somebody at a lock asks to be let in */
export const NOTIFY_TYPE_DEVICE_UNLOCK = 'DEVICE_UNLOCK';
/** an automation ran */
export const NOTIFY_TYPE_COLLECTION = 'COLLECTION';
/** the maker has something to say */
export const NOTIFY_TYPE_NOTIFY = 'NOTIFY';
/** an order in the store has changed */
export const NOTIFY_TYPE_ORDER = 'ORDER';
/** a house is no longer shared with the user */
export const NOTIFY_TYPE_DELETE_HOME_SHARE = 'DELETE_HOME_SHARE';
export const NOTIFY_TYPE_SHARE_DEVICE = 'SHARE_DEVICE';
/** a house is offered to the user */
export const NOTIFY_TYPE_HOME_TRANSFER = 'HOME_TRANSFER';
/** the month's energy figures, which the app itself announces */
export const NOTIFY_CONSUMPTION_ATMWIFI = 'CONSUMPTION_ATMWIFI';
