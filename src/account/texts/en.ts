export const en = {
  // signing in
  login: 'Sign in',
  loginTitle: 'Welcome home',
  login_please_enter_info: 'Please enter your phone number and your password.',
  emailPlsInputText: 'Please enter your email address and your password.',
  enterEmail: 'Email address',
  savePassword: 'Save password',
  forgotPassword: 'Forgot password?',
  haveNotAnAccount: 'No account yet?',
  registerNow: 'Register now',
  switchAccount: 'Saved accounts',
  removeAccount: 'Remove account',
  notify_delete_door1: 'Do you want to remove it?',
  demo: 'Demo',

  // languages, each by its own name
  language: 'Language',
  vi: 'Tiếng Việt',
  en: 'English',
  lo: 'ລາວ',
  ja: '日本語',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
