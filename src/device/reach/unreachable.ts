import { isPhoneOffline } from '../../app/flags';
import { type AppError, refused, temporary } from '../../app/messages/errors';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { familyOf } from '../family/family';
import { isOnLocalGateway } from '../kinds/gateway';
import { houseConnection } from './connection';
import { wasJustNearby } from './messageTimes';
import { replierOf } from './offline';
import { isLinked } from './transports';

/**
 * Why a command counts as lost. `silent`: the device has sent nothing at all. `unconfirmed`: it has sent other messages,
 * such as its readings, but no reply.
 */
export type Loss = 'silent' | 'unconfirmed';
/** Why a command has failed. `offline`: nothing was sent. `late`: nor was it, because the phone had suspended the app. */
export type Failure = Loss | 'offline' | 'late';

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
 * Without a device, the reason concerns the whole house.
 */
export function unreachable(
  device?: DeviceRecord,
  failure: Failure = 'silent',
  fail = temporary,
): AppError {
  const isNearby = (one: DeviceRecord) => isLinked(one) || wasJustNearby(one);
  // The user can only do something about the hub of a remote. A lock near the phone works without its hub.
  const hub = device && !isNearby(device) && familyOf(device.root_type)?.hubOf?.(device);
  const nameDevice = (hub || device)?.name;
  const usesInternet =
    !device || !(isOnLocalGateway(device) || isNearby(device) || isNearby(replierOf(device)));
  const connection = houseConnection();
  if (usesInternet && connection !== 'broker') {
    if (connection === 'noInternet') return fail('warningNotInternet');
    if (connection !== 'gateway') return fail('homeNotConnected');
    return device ? needsInternet(nameDevice, fail) : fail('warningNotInternet');
  }
  return fail(texts[failure], { nameDevice });
}

/** Why the user's command has failed. Without internet, the phone's settings help more than trying again. */
export const commandFailure = (device: DeviceRecord, failure?: Failure) =>
  unreachable(device, failure, houseConnection() === 'noInternet' ? refused : temporary);

export const namesOf = (devices: readonly DeviceRecord[]) =>
  devices.map(({ name }) => name).join(', ');

/** Why several devices can't be reached: the phone's connection if it's to blame for all of them, or else `otherwise`. */
export function allUnreachable(devices: readonly DeviceRecord[], otherwise: AppError): AppError {
  const [first] = devices;
  const [reason, ...others] = new Set(devices.map((device) => unreachable(device).key));
  const isCommon = first && others.length === 0 && reason !== texts.silent;
  return isCommon ? commandFailure({ ...first, name: namesOf(devices) }) : otherwise;
}
