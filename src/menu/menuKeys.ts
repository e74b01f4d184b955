// The groups of the menu.
export const KEY_MANAGER = 'KEY_MANAGER';
export const KEY_DISPLAY = 'KEY_DISPLAY';
export const KEY_SEARCH = 'KEY_SEARCH';
export const KEY_ADMIN = 'KEY_ADMIN';

// What the selection screen (`KEY_SHARE_DEVICE`) lets the person choose, and for what.
export const KEY_SHARE_HOUSE = 'KEY_SHARE_HOUSE';
export const KEY_SHARE_ROOM = 'KEY_SHARE_ROOM';
export const KEY_CHANGE_HOUSE_OWNER = 'KEY_CHANGE_HOUSE_OWNER';
export const KEY_CHANGE_DEVICE_OWNER = 'KEY_CHANGE_DEVICE_OWNER';
export const KEY_MOVE_DEVICE = 'KEY_MOVE_DEVICE';
