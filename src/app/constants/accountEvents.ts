/** `type` of the entries in the account's event list. */
export const USER_HISTORY_TYPE_SHARE_HOME = 'share_home';
export const USER_HISTORY_TYPE_SHARE_DEVICE = 'share_device';
export const USER_HISTORY_TYPE_RECEIVE_DEVICE = 'receive_device';
export const USER_HISTORY_TYPE_CHANGE_HOME_OWNERSHIP = 'change_home_ownership';
export const USER_HISTORY_TYPE_RECEIVE_HOME = 'receive_home';
