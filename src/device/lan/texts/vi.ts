import type { en } from './en';

export const vi: typeof en = {
  'gateway.gatewayNotFound': 'Nhà này không có gateway.',
  'gateway.notAnswering':
    'Không có gateway nào trả lời. Điện thoại phải dùng chung Wi-Fi với gateway.',
  'gateway.tcpDisconnected': 'Đã ngắt kết nối với gateway trong nhà.',
  connectingDeviceGetData: 'Đang tìm gateway. Vui lòng chờ một chút.',
  configRestoreDeviceSuccess: 'Thiết bị đã trở lại nhà của bạn.',
};
