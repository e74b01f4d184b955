/** Positions in the home screen's header (`header_type`). */
export const TYPE_DEVICE_IN_SENSOR = 'sensor';
export const TYPE_DEVICE_IN_ATM = 'aptomat';
export const TYPE_DEVICE_IN_DOOR = 'sdoor';
