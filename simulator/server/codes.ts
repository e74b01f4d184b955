import { randomInt } from 'node:crypto';
import { keysOfId, seal } from '../ciphers';
import { table, type World } from '../world';
import { open, Refusal, type Requests } from './request';

/** How a code reaches the person. The first is sent by a service of its own, which the app asks itself. */
const BY_PHONE_SERVICE = '1';
const BY_SMS = '2';
const BY_ZALO = '3';

const MINUTE = 60_000;
const CODE_LIVES = 5 * MINUTE;
/** how long after a confirmed code the account may be made or its password changed */
const PROOF_LIVES = 15 * MINUTE;
const MOST_TRIES = 5;
const EXPIRED = 140;

/** By the phone number or e-mail address that a code was sent to. */
const codes = table(() => new Map<string, { code: string; until: number; tries: number }>());
const proofs = table(() => new Map<string, number>());

/** Whether the server leaves the first code to the phone sign-in service. */
export const phoneSignIn = table(() => ({ isPreferred: false, sent: new Map<string, number>() }));
/** how many codes that service sends to one number */
const MOST_CODES = 3;

/** Until when codes may be sent without a captcha; undefined where none is asked for. */
export const captcha = table(() => ({ isNeeded: false, passedUntil: 0 }));

/** Phone numbers reach the server as "+84912..." or as "0912...". */
export const identityOf = (text = '') => text.trim().toLowerCase().replace(/^\+84/, '0');

function sendCode(world: World, to: string | undefined, way: string) {
  const identity = identityOf(to);
  if (!identity) throw new Refusal({ en: 'Where should the code go?', vi: 'Gửi mã đến đâu?' }, 192);
  const { isNeeded, passedUntil } = captcha(world);
  if (isNeeded && passedUntil < Date.now())
    throw new Refusal({ en: 'Please solve the captcha first.', vi: 'Vui lòng xác minh captcha.' });
  const code = String(randomInt(100_000, 1_000_000));
  codes(world).set(identity, { code, until: Date.now() + CODE_LIVES, tries: 0 });
  world.tell(identity, `${way}: your code is ${code}`, code);
}

function confirmCode(world: World, to: string | undefined, given: string | undefined) {
  const identity = identityOf(to);
  const sent = codes(world).get(identity);
  if (!given) throw new Refusal({ en: 'Please enter the code.', vi: 'Vui lòng nhập mã.' }, 138);
  if (!sent || sent.until < Date.now() || sent.tries >= MOST_TRIES)
    throw new Refusal({ en: 'This code is no longer valid.', vi: 'Mã đã hết hiệu lực.' }, EXPIRED);
  if (sent.code !== given) {
    sent.tries++;
    throw new Refusal({ en: 'The code is wrong.', vi: 'Mã không đúng.' }, 139);
  }
  codes(world).delete(identity);
  proofs(world).set(identity, Date.now() + PROOF_LIVES);
}

/** Fails unless a code to this very phone number or address was confirmed a short while ago. Uses that up. */
export function takeProof(world: World, of: string | undefined) {
  const identity = identityOf(of);
  const until = proofs(world).get(identity) ?? 0;
  proofs(world).delete(identity);
  if (until < Date.now())
    throw new Refusal(
      { en: 'Please confirm a code first.', vi: 'Vui lòng xác nhận mã trước.' },
      EXPIRED,
    );
}

export const codeRequests: Requests = {
  'User/checkShowCaptcha': ({ world }) => captcha(world).isNeeded,
  'User/getOtpViaEmail': ({ world, fields }) => sendCode(world, fields.email, 'E-mail'),
  'User/activeEmail': ({ world, fields }) => confirmCode(world, fields.email, fields.otp),
};

/** The service that sends codes to phones. */
export const phoneCodeRequests: Requests = {
  'Otp/getOtp': ({ world, fields: { phone = '', method, key } }) => {
    // The key shows that the request comes from the app and not from a script with a list of numbers.
    if (key !== seal(phone + phone, keysOfId(phone)).toString('base64'))
      throw new Refusal({ en: 'The request is not valid.', vi: 'Yêu cầu không hợp lệ.' });
    if (method === BY_PHONE_SERVICE && phoneSignIn(world).isPreferred) return method;
    const chosen = method === BY_PHONE_SERVICE ? BY_ZALO : (method ?? BY_SMS);
    sendCode(world, phone, chosen === BY_ZALO ? 'Zalo' : 'SMS');
    return chosen;
  },
  'Otp/confirmOtp': ({ world, fields }) => confirmCode(world, fields.phone, fields.otp),
  'Otp/resendOtp': ({ world, fields }) => sendCode(world, fields.phone, 'SMS'),
};

/** The phone sign-in service: no part of the maker's server, though he trusts its word. */
export const phoneSignInRequests: Requests = {
  sendCode: open(({ world, fields: { phone = '' } }) => {
    const { sent } = phoneSignIn(world);
    const count = sent.get(phone) ?? 0;
    if (count >= MOST_CODES)
      throw new Refusal(
        { en: 'Too many codes.', vi: 'Đã gửi quá nhiều mã.' },
        'auth/too-many-requests',
      );
    sent.set(phone, count + 1);
    sendCode(world, phone, 'Phone sign-in');
    return phone;
  }),
  confirmCode: open(({ world, fields: { session, code } }) => {
    try {
      confirmCode(world, session, code);
    } catch (error) {
      const isOver = error instanceof Refusal && error.code === EXPIRED;
      throw isOver ? new Refusal(error.words, 'auth/session-expired') : error;
    }
  }),
};
