// biome-ignore lint/correctness/useReactNativePlatformComponents: only called on Android
import { AppState, Platform, ToastAndroid } from 'react-native';
import { mayPass, type NextStep, stepAfter, tryAgain } from './nextStep';
import { translate } from './texts/translate';

/** The kinds of banner with which the app reports results. */
export class KEY_TYPE_FLASH_MESSAGE {
  static readonly SUCCESS = 'success';
  static readonly DANGER = 'danger';
  static readonly WARNING = 'warning';
}
/** A toast is a line at the bottom of the screen, without a title. */
type FlashKind = 'success' | 'danger' | 'warning' | 'toast';

export interface Flash {
  title: string;
  description: string;
  kind: FlashKind;
  /** ms */
  duration: number;
  onPress?: () => void;
  /** a button in the banner, which stays longer then */
  step?: NextStep;
}

/** A place that draws banners. Dialogs and sheets have one of their own. */
export interface FlashHost {
  show(flash: Flash): void;
}
export type FlashHostRef = { current: FlashHost | null };

const hosts: FlashHost[] = [];
let banner: Flash | null = null;
let endsAt = 0;

/**
 * Mounts a host. A banner that names no host shows on the newest one, so above all that is open, and moves
 * to the one below when that closes before its time is over.
 */
export function addFlashHost(host: FlashHost) {
  hosts.push(host);
  if (hosts.length === 1) showRest();
  return () => {
    const wasNewest = hosts.at(-1) === host;
    hosts.splice(hosts.indexOf(host), 1);
    if (wasNewest) showRest();
  };
}

function showRest() {
  const rest = endsAt - Date.now();
  if (banner && rest > 0) hosts.at(-1)?.show({ ...banner, duration: rest });
}

function toNewestHost(flash: Flash) {
  banner = flash;
  endsAt = Date.now() + flash.duration;
  showRest();
}

/** The person closed the banner: it comes back on no other host. */
export function forgetFlash() {
  banner = null;
}

/** ms in which a person reads a banner and reaches for its button */
const REACHED = 5000;

function withStep(flash: Flash): Flash {
  const step = flash.step ?? (flash.kind === 'success' ? undefined : stepAfter(flash.description));
  return step ? { ...flash, step, duration: Math.max(flash.duration, REACHED) } : flash;
}

/** Shows a banner; never fails. A host that is given but not mounted shows nothing. */
export function showFlash(told: Flash, host?: FlashHostRef) {
  try {
    const flash = withStep(told);
    if (host) host.current?.show(flash);
    else toNewestHost(flash);
  } catch {
    // a banner that cannot be drawn must not break what it reports on
  }
}

const SHORT = 2500;
const LONG = 3000;

export const flashMessageShowNotification = (
  description = '',
  title = translate('has_an_error'),
  kind: FlashKind = KEY_TYPE_FLASH_MESSAGE.DANGER,
  host?: FlashHostRef,
  duration = SHORT,
) => showFlash({ title, description, kind, duration }, host);

/** Ends what cannot be done; the person has heard why, in words of its own. */
export class AlreadyTold extends Error {}

/**
 * The text form of whatever was thrown or rejected. The errors of the server client hold a text for the
 * person; any other error names its kind too.
 */
export function messageOf(error: unknown): string {
  if (typeof error !== 'object' || error === null) return String(error ?? '');
  const { message, errorCode } = error as { message?: unknown; errorCode?: unknown };
  const isPlainError = error instanceof Error && errorCode === undefined;
  return typeof message === 'string' && !isPlainError ? message : String(error);
}

/** The same for a person to read. */
export function errorText(error: unknown): string {
  const text = messageOf(error);
  // The server answered with something else in place of data; each engine has its own words for it.
  const isUnreadable = /JSON|Unexpected (token|end|character)/.test(text);
  return isUnreadable ? translate('error_load_data') : text;
}

export function flashMessageShowError(
  error: unknown = '',
  host?: FlashHostRef,
  title = translate('error'),
) {
  if (error instanceof AlreadyTold) return;
  flashMessageShowNotification(errorText(error), title, KEY_TYPE_FLASH_MESSAGE.DANGER, host);
}

/** The same of something that may well succeed when it is tried again: a button does so. */
export function showErrorAgain(
  error: unknown,
  again: () => unknown,
  kind: 'danger' | 'warning' = 'danger',
) {
  if (error instanceof AlreadyTold) return;
  const description = errorText(error);
  const step = (mayPass(description) ? undefined : stepAfter(description)) ?? tryAgain(again);
  const title = translate(kind === 'danger' ? 'error' : 'warning');
  showFlash({ title, description, kind, duration: SHORT, step });
}

/** Tells what went wrong with a request; a button repeats it where that may help. */
export function showFailure(error: unknown, again: () => unknown) {
  if (mayPass(errorText(error))) showErrorAgain(error, again);
  else flashMessageShowError(error);
}

export const flashMessageShowSuccess = (description = '', host?: FlashHostRef) =>
  flashMessageShowNotification(
    description,
    translate('success'),
    KEY_TYPE_FLASH_MESSAGE.SUCCESS,
    host,
  );

export const flashMessageShowWarning = (description = '', host?: FlashHostRef) =>
  flashMessageShowNotification(
    description,
    translate('warning'),
    KEY_TYPE_FLASH_MESSAGE.WARNING,
    host,
  );

export const flashMessageShowErrorOnPress = (
  description = '',
  title = '',
  onPress = () => {},
  options?: Partial<Flash>,
) => showFlash({ title, description, kind: 'danger', duration: LONG, onPress, ...options });

export const flashMessageShowSuccessOnPress = (
  description = '',
  title = '',
  onPress = () => {},
  options?: Partial<Flash>,
) => showFlash({ title, description, kind: 'success', duration: 2000, onPress, ...options });

// What is no text, or an empty one, shows nothing.
function showMessage(description: unknown, title: string, kind: FlashKind, options = {}) {
  if (typeof description !== 'string' || !description) return;
  showFlash({ title, description, kind, duration: LONG, ...options });
}
export const showMessageDanger = (description?: unknown) =>
  showMessage(description, translate('error'), 'danger');
export const showMessageSuccess = (description?: unknown, options?: Partial<Flash>) =>
  showMessage(description, translate('success'), 'success', options);
export const showMessageWarning = (description?: unknown) =>
  showMessage(description, translate('warning'), 'warning');

const NO_INTERNET_TO_DEVICE = 'Không thể kết nối tới thiết bị bằng mạng Internet';

/** Short notices at the bottom of the screen. One that is asked for in the background is dropped. */
export class ToastJS {
  static show(text = '') {
    if (!text || AppState.currentState !== 'active') return;
    if (Platform.OS === 'android') ToastAndroid.show(text, ToastAndroid.LONG);
    else showFlash({ title: '', description: text, kind: 'toast', duration: LONG });
  }
  static internetNotConnected = () => ToastJS.show(NO_INTERNET_TO_DEVICE);
  static messageIsUpdating = () => ToastJS.show('Thiết bị đang cập nhật');
  static updateSuccess = () => ToastJS.show('Cập nhật thiết bị thành công');
  static firmwareGood = () => ToastJS.show('Thiết bị đang sử dụng phiên bản mới nhất');
  static error = () => ToastJS.show('Có lỗi xảy ra, vui lòng thử lại');
  static inputEmpty = () => ToastJS.show('Dữ liệu không được bỏ trống');
  static errConn = ToastJS.internetNotConnected;
}
