/** What decides when the channels of the bathroom radar's controller are on. */
export const RADA_WC_RUN_FOLLOW_SENSOR_VALUE = 1;
export const RADA_WC_RUN_UN_FOLLOW_SENSOR_VALUE = 2;
export const RADA_WC_RUN_MULTI_CHANNEL_VALUE = 3;

/** lowest firmware version of that radar which can be linked with sensors */
export const WC_SUPPORT_LINK_SENSOR_VERSION = 240819;
