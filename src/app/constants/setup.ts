/** Which set-up a person comes from when the page of set-up errors opens. */
export const TYPE_QR_GENERATE_WF = 'wifi';
export const TYPE_QR_GENERATE_MESH = 'mesh';

// The ways in which a device can be added.
export const AP_CONFIG = 'AP_CONFIG';
export const SMART_CONFIG = 'SMART_CONFIG';
export const SIM_CONFIG = 'SIM_CONFIG';
export const QR_CONFIG = 'QR_CONFIG';
export const CAMERA_AP_CONFIG = 'CAMERA_AP_CONFIG';
export const CAMERA_SMART_CONFIG = 'CAMERA_SMART_CONFIG';
export const CAMERA_QR_CONFIG = 'CAMERA_QR_CONFIG';
export const LAN_CONFIG = 'LAN_CONFIG';
export const PQTR_SMART_CONFIG = 'PQTR_SMART_CONFIG';
export const LINK_CONFIG = 'LINK_CONFIG';
export const HOME_SERVER_CONFIG = 'HOME_SERVER_CONFIG';
export const RF_CHILD_CONFIG = 'RF_CHILD_CONFIG';
export const RIVO_LOCK_SMART_CONFIG = 'RIVO_LOCK_SMART_CONFIG';

// Those of most devices with Wi-Fi, and with a SIM card; the usual one first.
export const WIFI_WAYS: readonly string[] = [AP_CONFIG, SMART_CONFIG];
export const SIM_WAYS: readonly string[] = [SIM_CONFIG, QR_CONFIG];
