import type { en } from './en';

export const vi: typeof en = {
  'onboarding.remote': 'Cả ngôi nhà trong tầm tay',
  'onboarding.remoteDescription':
    'Bật tắt đèn, cửa và thiết bị ngay từ ghế sofa hay từ bất cứ nơi đâu trên thế giới.',
  'onboarding.timer': 'Đúng giờ, mọi lúc',
  'onboarding.timerDescription': 'Hẹn giờ một lần, thiết bị sẽ tự bật và tắt cho bạn.',
  'onboarding.scene': 'Một chạm cho cả nhà',
  'onboarding.sceneDescription':
    'Đi ngủ, ra khỏi nhà, xem phim: một ngữ cảnh điều khiển mọi thiết bị cùng lúc.',

  'permission.permission': 'Quyền truy cập',
  'permission.introduction':
    'Chạm vào từng dòng để cho phép. Bạn có thể thay đổi bất cứ lúc nào trong cài đặt của điện thoại.',
  'permission.location': 'Vị trí',
  'permission.bluetooth': 'Bluetooth',
  'permission.requestLocation': 'Cho phép vị trí',
  'permission.requestBluetooth': 'Cho phép Bluetooth',
  'permission.granted': 'đã cho phép',
  'permission.notGranted': 'chưa cho phép',
  'permission.locationDescription':
    'Hãy cho phép vị trí chính xác trong cài đặt. Nếu không, ứng dụng không biết điện thoại đang dùng Wi-Fi nào và không tìm được thiết bị mới.',
  'permission.bluetoothDescription':
    'Hãy cho phép Bluetooth trong cài đặt để ứng dụng tìm và điều khiển các thiết bị ở gần bạn.',

  // the menu
  menu: 'Menu',
  shareDeviceManager: 'Quản lý chia sẻ thiết bị',
  shareMultipleDevices: 'Chia sẻ nhiều thiết bị',
  groupFamily: 'Nhóm chống trộm',
  'RFcenter.groupRfTeam': 'Nhóm trung tâm RF',
  scanQRScreen: 'Nhận thiết bị bằng mã QR',
  moveDevice: 'Di chuyển thiết bị',
  changeWifi: 'Đổi Wi-Fi cho thiết bị',
  updateStairSensors: 'Cập nhật cảm biến cầu thang',
  'Premium.optimalElectricTitle': 'Tiết kiệm điện',
  collectionWidgetScreen: 'Tiện ích ngữ cảnh',
  howToUse: 'Hướng dẫn sử dụng',
  qrScanInfoDevice: 'Tra cứu thiết bị bằng mã QR',
  feedback_support: 'Góp ý và hỗ trợ',
  'rateApp.rateAppTitle': 'Đánh giá ứng dụng',
  logout: 'Đăng xuất',
  logoutMessage: 'Bạn có muốn đăng xuất không? Các thiết bị vẫn hoạt động bình thường.',

  // settings
  darkTheme: 'Giao diện',
  system: 'Theo điện thoại',
  lightMode: 'Sáng',
  darkMode: 'Tối',
  settingVibrate: 'Rung khi điều khiển',
  suggestAutomations: 'Ngữ cảnh hay dùng ở trang chủ',
  titleShowMultipleCamera: 'Tab xem nhiều camera',
  showWifiStrength: 'Cường độ Wi-Fi trên thiết bị',
  showLunarDay: 'Ngày âm lịch ở trang chủ',

  // the country of a new account
  selectCountryTitle: 'Bạn sống ở đâu?',
  selectCountryText: 'Quốc gia quyết định ngôn ngữ của ứng dụng và cách chúng tôi gửi mã cho bạn.',

  settingLanguage: 'Ngôn ngữ ứng dụng',

  // the profile
  profile: 'Hồ sơ',
  notEntered: 'Chưa nhập',
  changeName: 'Đổi tên',
  changePassword: 'Đổi mật khẩu',
  oldPass: 'Mật khẩu cũ',
  passWordError: 'Mật khẩu mới và mật khẩu nhập lại không giống nhau.',
  loginHistory: 'Lịch sử đăng nhập',
  changePicture: 'Đổi ảnh đại diện',
  choosePicture: 'Chọn ảnh',
  takePicture: 'Chụp ảnh',
  cameraNotAllowed: 'Hãy cho phép camera trong cài đặt của điện thoại để chụp ảnh.',
  sharedDemoAccount:
    'Đây là tài khoản dùng thử chung cho mọi người. Hãy đăng nhập bằng tài khoản của bạn để thay đổi.',
  deleteAccount: 'Xoá tài khoản',
  deleteAccountMessage:
    'Tài khoản sẽ bị đóng vĩnh viễn và bạn không còn truy cập được nhà và thiết bị của mình. Không thể hoàn tác.',
};
