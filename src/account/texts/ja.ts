import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {
  login: 'ログイン',
  loginTitle: 'おかえりなさい',
  login_please_enter_info: '電話番号とパスワードを入力してください。',
  emailPlsInputText: 'メールアドレスとパスワードを入力してください。',
  enterEmail: 'メールアドレス',
  savePassword: 'パスワードを保存',
  forgotPassword: 'パスワードをお忘れですか？',
  haveNotAnAccount: 'アカウントをお持ちでない方',
  registerNow: '新規登録',
  switchAccount: '保存したアカウント',
  removeAccount: '保存したアカウントを削除',
  notify_delete_door1: '削除しますか？',
  demo: 'デモ',
  language: '言語',
};
