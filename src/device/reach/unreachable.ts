import { isPhoneOffline } from '../../app/flags';
import { type AppError, temporary } from '../../app/messages/errors';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { familyOf } from '../family/family';
import { isOnLocalGateway } from '../kinds/gateway';
import { houseConnection } from './connection';
import { replierOf } from './offline';
import { isLinked } from './transports';

/**
 * Why a command counts as lost. `silent`: the device has sent nothing at all. `unconfirmed`: it has sent other messages,
 * such as its readings, but no reply.
 */
export type Loss = 'silent' | 'unconfirmed';

const texts = {
  silent: 'deviceNotResponding',
  unconfirmed: 'deviceNotConfirmed',
  offline: 'deviceOffLine',
  late: 'notSentInBackground',
} as const;

/**
 * In LAN mode, why a device or scene with this name can't be controlled. Once the internet is back, offers to leave this
 * mode: the app still controls the house through the gateway.
 */
export function needsInternet(nameDevice: string | undefined, fail = temporary): AppError {
  const error = fail('needsInternet', { nameDevice });
  if (!isPhoneOffline())
    error.step = {
      text: translate('home.leaveLanMode'),
      onPress: () => appStore.getState().tcp.socket?.stop(),
    };
  return error;
}

/**
 * Why a device can't be reached, as the user reads it: because of the phone's connection, or else because of the device.
 * `offline`: nothing was sent. `late`: nor was it, because the phone had suspended the app. Without a device, the reason
 * concerns the whole house.
 */
export function unreachable(
  device?: DeviceRecord,
  loss: Loss | 'offline' | 'late' = 'silent',
  fail = temporary,
): AppError {
  // The user can only do something about the hub of a remote.
  const nameDevice = (device && (familyOf(device.root_type)?.hubOf?.(device) ?? device))?.name;
  const usesInternet = !device || !(isOnLocalGateway(device) || isLinked(replierOf(device)));
  const connection = houseConnection();
  if (usesInternet && connection !== 'broker') {
    if (connection === 'noInternet') return fail('warningNotInternet');
    if (connection !== 'gateway') return fail('homeNotConnected');
    return device ? needsInternet(nameDevice, fail) : fail('warningNotInternet');
  }
  return fail(texts[loss], { nameDevice });
}

export const namesOf = (devices: readonly DeviceRecord[]) =>
  devices.map(({ name }) => name).join(', ');

/** ms until the user has read a message */
const READING_TIME = 1000;
/** The devices in the latest message of `allUnreachable` */
let latest = { devices: [] as readonly DeviceRecord[], time: Number.NEGATIVE_INFINITY };

/**
 * Why several devices can't be reached. `otherwise`: the reason if it's not the phone's connection. Show the result at once:
 * it also names those of a message that it replaces before the user can have read it.
 */
export function allUnreachable(devices: readonly DeviceRecord[], otherwise: AppError): AppError {
  const [first, ...others] = devices;
  const reasonOf = (device: DeviceRecord) => unreachable(device).key;
  const reason = first && reasonOf(first);
  if (!reason || reason === texts.silent || others.some((one) => reasonOf(one) !== reason))
    return otherwise;
  const time = performance.now();
  const unread = time - latest.time < READING_TIME ? latest.devices : [];
  const isOther = ({ id }: DeviceRecord) => !devices.some((one) => one.id === id);
  const all = [...unread.filter((one) => isOther(one) && reasonOf(one) === reason), ...devices];
  latest = { devices: all, time };
  return unreachable({ ...first, name: namesOf(all) });
}
