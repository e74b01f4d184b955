import type { en } from './en';

export const vi: Record<keyof typeof en, string> = {
  'gateway.gatewayNotFound': 'Không tìm thấy gateway trong nhà này',
  'gateway.tcpConnected': 'Đã kết nối với gateway trong nhà',
  'gateway.tcpDisconnected': 'Đã ngắt kết nối với gateway trong nhà',
  connectingDeviceGetData: 'Đang tìm gateway, vui lòng chờ một chút.',
  configRestoreDeviceSuccess: 'Đã khôi phục thiết bị vào nhà của bạn',
  deleteLinkSuccess: 'Đã xoá liên kết',
};
