import { KEY_DATA_OTP } from '../app/constants/storageKeys';
import { checkValidateEmail } from '../app/helpers/values';
import { getLocalStorage, removeText, setLocalStorage } from '../app/storage';

/**
 * A code that was sent and waits to be typed in. People leave the app to read it, and the phone may end
 * the app meanwhile.
 */
export interface PendingOtp {
  /** route of the screen that asked for it */
  screen: string;
  step: number;
  /** seconds until another one may be asked for */
  timeCount: number;
  confirmMethod: number;
  /** the country chosen for a registration */
  code: string;
  phone?: string;
  email?: string;
}

export const RESEND_AFTER = 60;
export const CODE_STEP = 2;

export const saveDataOtpToLocal = (
  screen: string,
  identifier: string,
  confirmMethod: number,
  code = '',
) =>
  void setLocalStorage(KEY_DATA_OTP, {
    ...{ screen, step: CODE_STEP, timeCount: RESEND_AFTER, confirmMethod, code },
    ...(checkValidateEmail(identifier) ? { email: identifier } : { phone: identifier }),
  } satisfies PendingOtp);

/** The code that waits for this screen, if there is one. */
export async function handleDataOtp(screen: string): Promise<PendingOtp | null> {
  const pending = await getLocalStorage<PendingOtp>(KEY_DATA_OTP);
  return pending?.screen === screen ? pending : null;
}
export const clearDataOtpLocal = () => void removeText(KEY_DATA_OTP);
