// Values that sensors, anti-theft alarms and their firmware depend on.

/** Mesh devices whose Bluetooth part has this build, or a newer one, speak the newer words. */
export const NEW_VERSION_SUPPORT_NEW_UPDATE = 200;

/** `wf_m` of a Wi-Fi door sensor: the first only wakes up to report */
export const OCS_WIFI_TURN_ON_BATTERY_SAVE = 1;
export const OCS_WIFI_TURN_OFF_BATTERY_SAVE = 0;
/** `buzz` of a Wi-Fi door sensor that rings while its door is open */
export const OCS_WIFI_TURN_ON_BUZZ = 1;
export const OCS_WIFI_TURN_OFF_BUZZ = 0;
