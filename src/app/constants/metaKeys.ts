/** Keys of the entries that the server keeps with a device (`meta`). */

/** root id of the IR hub behind an IR remote */
export const META_KEY_IR_ROOT_ID = 'irchild_root_id';
export const META_KEY_CLICK_MODE = 'click_mode';
/** addresses by which Bluetooth finds a door, and a gate */
export const SDR_MAC = 'sdoor_mac';
export const Gate_MAC = 'gate_mac';

/** a person's password of a roller door */
export const metaKeyPasswordDoor = (userId: string | number, deviceId: string | number) =>
  `sdoor_pass_${userId}_${deviceId}`;
/** a person's password of a gate */
export const passwordGate = (userId: string | number, deviceId: string | number) =>
  `gate_pass_${userId}_${deviceId}`;
