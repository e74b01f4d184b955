/** From here on a switch tells what sort of sensor it is linked with, and waits before it goes off. */
export const VERSION_SWITCH_SUPPORT_LINK_SENSOR_NEW = 230101;
/** From here on its sensors can be limited to some hours of the day. */
export const VERSION_SUPPORT_SENSOR_HOURS = 240905;

/** What a linked sensor is, as `t` of its link names it. */
export const STAIR_SENSOR_LINKED_OFFLINE_TYPE = 2;
export const SMOKE_SENSOR_TYPE = 5;
export const DOOR_SENSOR_TYPE = 6;

/** the most radars that one link has */
export const MOST_RADARS = 3;
