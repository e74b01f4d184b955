// The groups of the menu that stand on their own.
export const KEY_DISPLAY = 'KEY_DISPLAY';
export const KEY_ADMIN = 'KEY_ADMIN';
