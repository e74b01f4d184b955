// Values that sensors, anti-theft alarms and their firmware depend on.

/** Mesh devices whose Bluetooth part has this build, or a newer one, speak the newer words. */
export const NEW_VERSION_SUPPORT_NEW_UPDATE = 200;

/** `wf_m` of a Wi-Fi door sensor: the first only wakes up to report */
export const OCS_WIFI_TURN_ON_BATTERY_SAVE = 1;
export const OCS_WIFI_TURN_OFF_BATTERY_SAVE = 0;
/** `buzz` of a Wi-Fi door sensor that rings while its door is open */
export const OCS_WIFI_TURN_ON_BUZZ = 1;
export const OCS_WIFI_TURN_OFF_BUZZ = 0;

/** From this firmware on an anti-theft alarm keeps by itself whether it tells people. */
export const VER_ALLOW_SET_NOTIFY = 230801;
/** From this firmware on its timetable is made of single timers, in place of a start with its end. */
export const VER_THIEF_SINGLE_ALARMS = 240116;
