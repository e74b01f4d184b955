import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  noAdmin: 'Bạn không có quyền thực hiện thao tác này.',
  cannotControlTime: 'Bạn không được điều khiển thiết bị này vào khung giờ này.',
  loginAnother: 'Tài khoản của bạn đã được đăng nhập trên điện thoại khác.',
  deviceRemovedShare: '“%{nameDevice}” không còn được chia sẻ với bạn.',
  deviceSilent: '“%{nameDevice}” không phản hồi.',
  deviceUpdating: '“%{nameDevice}” đang được cập nhật. Vui lòng chờ.',
  textConfirm: 'Bạn có muốn bật/tắt thiết bị này không?',
  confirmLinkControl: 'Một liên kết muốn điều khiển “%{nameDevice}”. Bạn có cho phép không?',
  noPermissionDeleteDevice: 'Chỉ chủ nhà mới có thể xoá thiết bị này.',
  updateSuccessText: 'Cập nhật thành công.',
  gateWayNull: 'Không tìm thấy gateway của thiết bị này.',
  selectedDeviceDisconnect: 'Thiết bị đã chọn chưa được kết nối.',
  optionPermissionRoleText: 'Quyền tuỳ chọn',
  fullPermission: 'Toàn quyền',
  basicPermission: 'Quyền cơ bản',
  'config.errorDefault': 'Đã có lỗi xảy ra khi cài đặt. Vui lòng thử lại.',
};
