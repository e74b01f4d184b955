// The groups of the menu.
export const KEY_MANAGER = 'KEY_MANAGER';
export const KEY_DISPLAY = 'KEY_DISPLAY';
export const KEY_SEARCH = 'KEY_SEARCH';
export const KEY_ADMIN = 'KEY_ADMIN';
