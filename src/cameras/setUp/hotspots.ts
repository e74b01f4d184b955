/** Beginnings of the names of access points that new cameras open. Capitals count. */
const XM_DEVICE_WIFI_PREFIXES = [
  ...['robot_', 'Robot_', 'card_', 'car_', 'seye_', 'IPC', 'Car', 'BOB_', 'socket_', 'xmjp_'],
  ...['feye_', 'bullet_', 'drum_', 'camera_', 'ipc', 'dev_cz_idr_'],
];

export const isXMDeviceWifi = (name: string | null | undefined) =>
  !!name && XM_DEVICE_WIFI_PREFIXES.some((prefix) => name.startsWith(prefix));
