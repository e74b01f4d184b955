/** What devices are picked for, and the kinds of scenes and links. The server stores the numbered ones. */
export const DEFAULT_TYPE = 'DEFAULT_TYPE';
export const TYPE_ACTION = 'TYPE_ACTION';
export const TYPE_CONDITION = 'TYPE_CONDITION';
export const COLLECTION_STAIR = 'COLLECTION_STAIR';
/** for the widget on the phone's home screen */
export const TYPE_WIDGET = 'widget';
export const TYPE_CAR = 'car';
export const KEY_TYPE_SHARE_MULTIPLE_DEVICE_SCREEN = 'shareMultipleDevices';

export const TYPE_COLLECTION_STAIR = '3';
export const TYPE_COLLECTION_SWITCH_BLIND = '6';
export const TYPE_COLLECTION_SWITCH_GATE = '7';
export const TYPE_COLLECTION_SWITCH_SENSOR_MOTION = '9';
export const TYPE_SENSOR_LINK = '11';
/** a switch that drives a wing gate */
export const CONNECT_SWITCH_GATE_ZOV = '18';
/** `type` of a scene that stands in a list of devices */
export const COLLECTION_AVAILABLE = 'collection';

/** `suggest` of a device that is a favourite on the home screen */
export const KEY_DEVICE_SUGGEST_SELECTED = 1;
/** the most favourites that a house can have */
export const MAX_NUM_DEVICE_SUGGEST = 300;
/** Whoever drives has no eyes for more. */
export const MAX_CAR_DEVICE = 24;

/** What the switches of a link are picked for (`TYPE` of the device picker); any of them goes on and off. */
export const DEVICE_SWITCH_NORMAL = 'switches';
export const DEVICE_BUTTON_COLLECTION = 'sceneButton';
