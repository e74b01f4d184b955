import type { en } from './en';

export const lo: Partial<Record<keyof typeof en, string>> = {
  'gateway.gatewayNotFound': 'ບໍ່ພົບເກດເວໃນເຮືອນນີ້',
  'gateway.tcpConnected': 'ເຊື່ອມຕໍ່ກັບເກດເວໃນເຮືອນແລ້ວ',
  'gateway.tcpDisconnected': 'ຕັດການເຊື່ອມຕໍ່ກັບເກດເວໃນເຮືອນແລ້ວ',
  connectingDeviceGetData: 'ກຳລັງຊອກຫາເກດເວ, ກະລຸນາລໍຖ້າ.',
};
