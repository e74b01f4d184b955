import type { en } from './en';

export const vi: { [key in keyof typeof en]: string } = {
  // signing in
  login: 'Đăng nhập',
  loginTitle: 'Chào mừng về nhà',
  login_please_enter_info: 'Vui lòng nhập số điện thoại và mật khẩu.',
  emailPlsInputText: 'Vui lòng nhập email và mật khẩu.',
  enterEmail: 'Địa chỉ email',
  savePassword: 'Lưu mật khẩu',
  forgotPassword: 'Quên mật khẩu?',
  haveNotAnAccount: 'Chưa có tài khoản?',
  registerNow: 'Đăng ký ngay',
  switchAccount: 'Tài khoản đã lưu',
  removeAccount: 'Xoá tài khoản đã lưu',
  notify_delete_door1: 'Bạn có muốn xoá không?',
  demo: 'Dùng thử',

  // languages, each by its own name
  language: 'Ngôn ngữ',
  vi: 'Tiếng Việt',
  en: 'English',
  lo: 'ລາວ',
  ja: '日本語',
};
