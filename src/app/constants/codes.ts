/** How a one-time code reaches the person; the server answers with the way it chose. */
export const OTP_METHOD_FIREBASE = 1;
export const OTP_METHOD_SMS = 2;
export const OTP_METHOD_ZALO = 3;
export const OTP_METHOD_EMAIL = 4;

// what the code is for
export const REGISTER = 'register';
export const FORGOT_PASSWORD = 'forgot_password';
