/** What decides when the channels of the bathroom radar's controller are on. */
export const RADA_WC_RUN_FOLLOW_SENSOR_VALUE = 1;
export const RADA_WC_RUN_UN_FOLLOW_SENSOR_VALUE = 2;
export const RADA_WC_RUN_MULTI_CHANNEL_VALUE = 3;

/** lowest firmware version of that radar which can be linked with sensors */
export const WC_SUPPORT_LINK_SENSOR_VERSION = 240819;

/** What a timer or a scene does to each output of that controller. */
export const RADA_WC_DEFAULT_STATE = 0;
export const RADA_WC_BUTTON_TURN_ON = 1;
export const RADA_WC_BUTTON_TURN_OFF = 2;
/** `t` of a timer that sets its outputs */
export const RADA_WC_RUN_MULTI_CHANNEL = 2;
