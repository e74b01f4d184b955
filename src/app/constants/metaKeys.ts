/** Keys of the entries that the server keeps with a device (`meta`). */

/** root id of the IR hub behind an IR remote */
export const META_KEY_IR_ROOT_ID = 'irchild_root_id';
export const META_KEY_CLICK_MODE = 'click_mode';
