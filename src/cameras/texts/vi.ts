import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  'camera.noCloudAccount': 'Người nhận chưa có tài khoản camera và không tạo được tài khoản mới.',
  'camera.vizoError.devAlready': 'Camera này đã được thêm trước đó.',
  'camera.vizoError.devOffline':
    'Camera đang ngoại tuyến. Vui lòng kiểm tra nguồn điện và mạng của camera.',
  'camera.vizoError.devDeleteFail': 'Không xoá được camera. Vui lòng thử lại.',
  'camera.vizoError.devEditFail': 'Không đổi được cài đặt của camera. Vui lòng thử lại.',
  'camera.vizoError.devUuidFail': 'Mã của camera không hợp lệ.',
  'camera.vizoError.devUsernameFail': 'Tên đăng nhập của camera không đúng.',
  'camera.vizoError.devPasswordFail': 'Mật khẩu của camera không đúng.',
  'camera.vizoError.devPortFail': 'Cổng của camera không đúng.',
  'camera.vizoError.devExtFail': 'Không thêm được camera. Vui lòng thử lại.',
  'camera.vizoError.devIpFail': 'Địa chỉ IP của camera không đúng.',
  'camera.vizoError.devNotExit': 'Camera này không tồn tại.',
  'camera.vizoError.devNotUnique': 'Có nhiều camera trùng mã này.',
  'camera.vizoError.devMaxLimit': 'Tài khoản này đã có đủ số camera tối đa.',
  'camera.vizoError.devSupportTokenOnlyOneAccountAdd':
    'Camera này thuộc tài khoản khác. Vui lòng nhờ chủ camera chia sẻ.',
  'camera.vizoError.missingDeviceToken': 'Không xác nhận được camera. Vui lòng cài đặt lại camera.',
  'camera.vizoError.devPidFail': 'Ứng dụng không nhận ra loại camera này.',
  'camera.vizoError.notSupport': 'Ứng dụng chưa hỗ trợ camera này.',
};
