import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  'camera.vizoError.devAlready': 'Camera này đã được thêm trước đó.',
  'camera.vizoError.devOffline': 'Camera đang ngoại tuyến. Hãy kiểm tra nguồn điện và mạng.',
  'camera.vizoError.devDeleteFail': 'Không thể xoá camera. Vui lòng thử lại.',
  'camera.vizoError.devEditFail': 'Không thể thay đổi cài đặt camera. Vui lòng thử lại.',
  'camera.vizoError.devUuidFail': 'Mã camera không hợp lệ.',
  'camera.vizoError.devUsernameFail': 'Tên đăng nhập của camera không đúng.',
  'camera.vizoError.devPasswordFail': 'Mật khẩu của camera không đúng.',
  'camera.vizoError.devPortFail': 'Cổng của camera không đúng.',
  'camera.vizoError.devExtFail': 'Dữ liệu bổ sung của camera không hợp lệ.',
  'camera.vizoError.devIpFail': 'Địa chỉ IP của camera không đúng.',
  'camera.vizoError.devNotExit': 'Camera này không tồn tại.',
  'camera.vizoError.devNotUnique': 'Có nhiều camera trùng mã này.',
  'camera.vizoError.devMaxLimit': 'Tài khoản đã đạt số lượng camera tối đa.',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd':
    'Camera này đã thuộc tài khoản khác. Hãy nhờ chủ sở hữu chia sẻ.',
  'camera.vizoError.missingDeviceToken': 'Thiếu mã xác thực của camera. Vui lòng cài đặt lại.',
  'camera.vizoError.devPidFail': 'Không nhận ra loại camera này.',
  'camera.vizoError.notSupport': 'Camera này chưa được hỗ trợ.',
};
