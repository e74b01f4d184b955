export const en = {
  // signing in
  login: 'Sign in',
  loginTitle: 'Welcome home',
  login_please_enter_info: 'Please enter your phone number and your password.',
  emailPlsInputText: 'Please enter your email address and your password.',
  enterEmail: 'Email address',
  savePassword: 'Save password',
  signInNotKept: 'This phone could not save your sign-in. Next time you have to sign in again.',
  forgotPassword: 'Forgot password?',
  haveNotAnAccount: 'No account yet?',
  registerNow: 'Create one',
  switchAccount: 'Saved accounts',
  removeAccount: 'Remove saved account',
  notify_delete_door1: 'Do you want to remove this account from the list?',
  demo: 'Demo',

  // languages, each by its own name
  language: 'Language',
  vi: 'Tiếng Việt',
  en: 'English',
  lo: 'ລາວ',
  ja: '日本語',

  // registering
  registerTitle: 'Create an account',
  register: 'Create account',
  haveAnAccount: 'Have an account?',
  agreeTerm: 'I agree to the terms',
  viewTermsText: 'Read them',
  termsTextWarning: 'Please agree to the terms first.',
  pleaseEnterPhoneOrEmail: 'Please enter your phone number or your email address.',
  phoneRegisteredText: 'This phone number already has an account. You can sign in with it.',
  username: 'Name',
  rePassword: 'Repeat the password',
  male: 'Male',
  female: 'Female',
  sex: 'Gender',
  'user.dateOfBirth': 'Date of birth',
  descriptionPassword:
    'At least 8 characters, with a letter, a digit and a special character such as ! or ?. No underscore.',
  errorPassLength: 'The password needs at least 8 characters.',
  errorPassStrength:
    'The password needs a letter, a digit and a special character other than an underscore.',
  error_password_not_math: 'The two passwords are not the same.',
  registerSuccessText: 'Your account is ready. Welcome!',

  // a forgotten password
  newPass: 'New password',
  enterPhoneNumber: 'Enter the phone number of your account. We will send you a code.',
  enterYourEmail: 'Enter the email address of your account. We will send you a code.',
  phoneNotRegisteredText: 'No account has this phone number.',
  emailNotExits: 'No account has this email address.',
  changePassSuccess: 'Your password is changed. Please sign in with the new one.',

  // one-time codes
  sendOTPCode: 'Send code',
  code_was_send: 'We have sent a code to',
  code_was_send_email: 'We have sent an email with a code to',
  sendViaSMS: 'by SMS',
  sendViaZalo: 'by Zalo',
  enter_code: 'Code',
  code_error: 'The code is wrong or has expired.',
  codeLimit: 'Too many codes were sent to this number. Please try again later.',
  not_has_code_resend_prefix: 'You can ask for another code in',
  secondTime: 'seconds.',
  not_has_code_resend: 'No code yet?',
  resend_code: 'Send again',
  leaveRegistration: 'Your account has not been created yet. Do you want to leave?',
  exitOtpText: 'The code we sent you will no longer work. Do you want to leave?',
  captchaTitle: 'Confirm that you are not a robot',

  // trying the app
  demo_title: 'Try the app',
  qrScanToDemo: 'Scan the code on this page:',
  qr_code_fail: 'This code is not valid.',

  // the country of a new account
  selectCountryTitle: 'Where do you live?',
  selectCountryText: 'Your country decides the language of the app and how we send you codes.',

  // the profile
  logout: 'Sign out',
  logoutMessage: 'Do you want to sign out? Your devices keep working.',
  profile: 'Profile',
  notEntered: 'Not entered yet',
  changeName: 'Change your name',
  changePassword: 'Change password',
  oldPass: 'Old password',
  passWordError: 'The new password and its repetition are not the same.',
  loginHistory: 'Sign-in history',
  changePicture: 'Change your picture',
  choosePicture: 'Choose a picture',
  takePicture: 'Take a photo',
  cameraNotAllowed: 'To take a photo, allow the camera in the phone’s settings.',
  sharedDemoAccount:
    'This is a demo account that everybody shares. Sign in with your own account to change it.',
  deleteAccount: 'Delete account',
  deleteAccountMessage:
    'Your account will be closed for good, and you will lose access to your houses and devices. This cannot be undone.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
