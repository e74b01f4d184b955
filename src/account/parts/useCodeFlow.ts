import { useEffect, useRef, useState } from 'react';
import {
  OTP_METHOD_EMAIL,
  OTP_METHOD_FIREBASE,
  OTP_METHOD_SMS,
  OTP_METHOD_ZALO,
} from '../../app/constants/codes';
import { isSovelanApp } from '../../app/server/urls';
import { translate } from '../../app/texts/translate';
import { useBusy } from '../../components/useBusy';
import { ConfirmOtpFromSms, confirmCode, type Identity, sendByMethodOTP } from '../codes';
import {
  CODE_STEP,
  clearDataOtpLocal,
  handleDataOtp,
  RESEND_AFTER,
  saveDataOtpToLocal,
} from '../pendingCode';
import { CodeLimit, type Confirmation, sendCodeToPhone } from '../phoneSignIn';
import { markRefusal } from '../refusals';
import { activeEmailWithOTP, checkShowCaptcha, sendOtpToEmail } from '../requests';
import type { CaptchaHandle } from './CaptchaView';
import { useCountdown } from './useCountdown';

interface CodeFlowOptions {
  /** route of the screen: a code that waits is taken up again there */
  screen: string;
  /** `REGISTER` or `FORGOT_PASSWORD` */
  purpose: string;
  /** kept with the code */
  country?: string;
}

/**
 * Proves with a one-time code that somebody owns a phone number or an e-mail address. Step 1 asks for it,
 * step 2 for the code, step 3 is whatever the proof is needed for.
 */
export function useCodeFlow({ screen, purpose, country }: CodeFlowOptions) {
  const [step, setStep] = useState(1);
  // It is fixed when the code is asked for: nobody proves one number and goes on with another.
  const [identity, setIdentity] = useState<Identity>({ isPhone: true, value: '' });
  const [method, setMethod] = useState(0);
  const [code, setCode] = useState('');
  const [codeError, setCodeError] = useState('');
  const [time, startCountdown] = useCountdown();
  const { isBusy, run } = useBusy();
  const captcha = useRef<CaptchaHandle>(null);
  const confirmation = useRef<Confirmation>(undefined);
  const isCaptchaNeeded = useRef<Promise<boolean | null>>(undefined);
  const isOpen = useRef(true);

  const wait = (to: Identity, way: number) => {
    setIdentity(to);
    setMethod(way);
    setStep(CODE_STEP);
    // What was typed belongs to the code before.
    setCode('');
    setCodeError('');
    startCountdown(RESEND_AFTER);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the screen opens
  useEffect(() => {
    isCaptchaNeeded.current = checkShowCaptcha().catch(() => null);
    if (isSovelanApp())
      handleDataOtp(screen).then((pending) => {
        if (!pending) return;
        const { email, phone = '', confirmMethod } = pending;
        wait({ isPhone: !email, value: email ?? phone }, confirmMethod);
      });
    return () => {
      isOpen.current = false;
    };
  }, []);
  const passCaptcha = async () => {
    // The server may have been out of reach when the screen opened.
    const isNeeded =
      (await isCaptchaNeeded.current) ?? (await checkShowCaptcha().catch(() => false));
    return !isNeeded || !!(await captcha.current?.ask());
  };

  const sent = (to: Identity, way: number) => {
    wait(to, way);
    if (isSovelanApp()) saveDataOtpToLocal(screen, to.value, way, country);
  };
  const sendCodeOtpToEmail = async (to: Identity) => {
    await sendOtpToEmail(to.value);
    sent(to, OTP_METHOD_EMAIL);
  };
  const sendByServer = async (to: Identity, way: number) => {
    const chosen = await sendByMethodOTP(to.value, way, purpose);
    sent(to, chosen === OTP_METHOD_SMS ? chosen : way);
  };
  const sendByPhoneService = async (to: Identity) => {
    try {
      confirmation.current = await sendCodeToPhone(to.value);
      sent(to, OTP_METHOD_FIREBASE);
    } catch (error) {
      if (!(error instanceof CodeLimit)) throw error;
      if (!isSovelanApp()) throw translate('codeLimit');
      await sendByServer(to, OTP_METHOD_ZALO);
    }
  };
  /** The server either sends the first code itself or leaves it to the phone-number service. */
  const handleSendOtp = async (to: Identity) => {
    if (!to.isPhone) return sendCodeOtpToEmail(to);
    if (!isSovelanApp()) return sendByPhoneService(to);
    const chosen = await sendByMethodOTP(to.value, OTP_METHOD_FIREBASE, purpose);
    if (chosen === OTP_METHOD_FIREBASE) return sendByPhoneService(to);
    if (![OTP_METHOD_SMS, OTP_METHOD_ZALO].includes(chosen)) throw translate('has_an_error');
    sent(to, chosen);
  };

  const confirm = async () => {
    if (method === OTP_METHOD_EMAIL) await activeEmailWithOTP(code, identity.value);
    else if (method === OTP_METHOD_FIREBASE) await confirmCode(code, confirmation.current);
    else await ConfirmOtpFromSms(identity.value, code, method);
  };
  const refuseCode = (text: string) => {
    setCodeError(text);
    // Nobody has to wait for a new code when only that can help.
    if (text === translate('otpExpired')) startCountdown(0);
  };

  return {
    step,
    identity,
    method,
    code,
    codeError,
    time,
    isBusy,
    /** for the last step, so that it waits its turn like the others */
    run,
    captcha,
    setCode: (text: string) => {
      setCode(text);
      setCodeError('');
    },

    /** Sends the first code, when the check says so and the captcha was passed. */
    start: (to: Identity, check: () => Promise<boolean>) =>
      run(async () => {
        if (!(await check()) || !(await passCaptcha())) return;
        // Whoever has left meanwhile wants no code any more.
        if (isOpen.current) await handleSendOtp(to);
      }),

    resend: () =>
      run(async () => {
        if (method === OTP_METHOD_EMAIL) return sendCodeOtpToEmail(identity);
        if (!isSovelanApp()) return sendByPhoneService(identity);
        const wanted = method === OTP_METHOD_FIREBASE ? OTP_METHOD_ZALO : OTP_METHOD_SMS;
        await sendByServer(identity, wanted);
      }),

    checkConfirmCode: () =>
      run(async () => {
        await confirm().catch(markRefusal(refuseCode));
        if (isSovelanApp()) clearDataOtpLocal();
        setStep(CODE_STEP + 1);
      }),
  };
}

export type CodeFlow = ReturnType<typeof useCodeFlow>;
