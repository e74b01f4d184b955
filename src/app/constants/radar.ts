/** lowest firmware version of that radar which can be linked with sensors */
export const WC_SUPPORT_LINK_SENSOR_VERSION = 240819;

/** What a timer or a scene does to each output of that controller. */
export const RADA_WC_DEFAULT_STATE = 0;
export const RADA_WC_BUTTON_TURN_ON = 1;
export const RADA_WC_BUTTON_TURN_OFF = 2;
