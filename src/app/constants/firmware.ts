/** `typeNeedUpdate`: how a device receives new firmware */
export const TYPE_UPDATE_NONE = 'none';
/** The device's Wi-Fi module downloads its firmware. */
export const TYPE_UPDATE_ESP = 'esp';
/** The device's Wi-Fi module downloads the firmware for its Bluetooth chip. */
export const TYPE_UPDATE_BLE_VIA_CMD = 'bleCmd';
/** A stair switch passes the firmware on to its linked Bluetooth devices. */
export const TYPE_UPDATE_BLE_LINK_VIA_CMD = 'swstair_ble_lk';
/** The phone writes the firmware to the device's Bluetooth chip. */
export const TYPE_UPDATE_BLE_VIA_DFU = 'bleDfu';
/** Like `TYPE_UPDATE_BLE_VIA_DFU`, but on the update screen for mesh devices. */
export const TYPE_UPDATE_ESP_IN_DETAIL_SCREEN = 'ble_update_in_detail_screen';
