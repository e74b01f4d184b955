/** The way by which a device gets the firmware that is offered for it (`typeNeedUpdate`). */
export const TYPE_UPDATE_NONE = 'none';
/** its Wi-Fi module fetches the image itself */
export const TYPE_UPDATE_ESP = 'esp';
/** the same for its Bluetooth chip */
export const TYPE_UPDATE_BLE_VIA_CMD = 'bleCmd';
/** a stair switch passes it on to the Bluetooth devices that are linked with it */
export const TYPE_UPDATE_BLE_LINK_VIA_CMD = 'swstair_ble_lk';
/** the phone writes the image into its Bluetooth chip */
export const TYPE_UPDATE_BLE_VIA_DFU = 'bleDfu';
/** the same, on the update screen of devices in a mesh network */
export const TYPE_UPDATE_ESP_IN_DETAIL_SCREEN = 'ble_update_in_detail_screen';
