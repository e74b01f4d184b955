import type { AppManifest } from './manifest';
import type { DeviceRecord, HouseRecord, RoomRecord, UserRecord } from './records';
import type { HomeInitReply } from './start';
import { nextPiece } from './waiting';

type Hooks = Pick<
  AppManifest,
  | 'restore'
  | 'onSignIn'
  | 'onSignOut'
  | 'onHouseChange'
  | 'onDevicesAdd'
  | 'onDeviceRemove'
  | 'onHouseLoad'
  | 'onStartReply'
  | 'onHomeOpen'
  | 'onHomeRefresh'
  | 'onPush'
  | 'onLink'
  | 'checkSession'
  | 'onNearbyPermission'
>;

let features: readonly Hooks[] = [];

export function installLifecycle(list: readonly Hooks[]) {
  features = list;
}

/** Runs one step of every feature. A step that fails stops no other; its error is given back. */
async function runAll(step: (feature: Hooks) => unknown): Promise<unknown[]> {
  const results = await Promise.allSettled(features.map(async (feature) => step(feature)));
  return results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));
}

export const restoreAll = () => runAll((feature) => feature.restore?.());
export const signedIn = (user: UserRecord) => runAll((feature) => feature.onSignIn?.(user));
export const signedOut = (user: UserRecord | null) =>
  runAll((feature) => feature.onSignOut?.(user));
export const houseChanged = (house: HouseRecord | null) =>
  runAll((feature) => feature.onHouseChange?.(house));
export const devicesAdded = (records: DeviceRecord[]) =>
  runAll((feature) => feature.onDevicesAdd?.(records));
export const deviceRemoved = (device: DeviceRecord) =>
  runAll((feature) => feature.onDeviceRemove?.(device));
export const houseLoaded = (rooms: RoomRecord[]) =>
  runAll((feature) => feature.onHouseLoad?.(rooms));

/** Each feature takes its part in a piece of its own, as long as it is due: together they would hold the app. */
export async function startReplied(
  reply: HomeInitReply,
  house: { id: string | number },
  isDue: () => boolean,
) {
  for (const { onStartReply } of features) {
    if (!onStartReply) continue;
    await nextPiece();
    if (!isDue()) return;
    try {
      await onStartReply(reply, house);
    } catch {
      // The others take theirs all the same.
    }
  }
}
export const homeOpened = (user: UserRecord) => runAll((feature) => feature.onHomeOpen?.(user));
export const homeRefreshed = () => runAll((feature) => feature.onHomeRefresh?.());
export const linkOpened = (url: string) => runAll((feature) => feature.onLink?.(url));

let sessionCheck: Promise<unknown> | undefined;
/**
 * Anybody on the broker can say that a session has ended, as often as he likes: one question runs at a time, and who
 * asks meanwhile waits for it.
 */
export function checkSession(onEnd: () => void): Promise<unknown> {
  sessionCheck ??= runAll((feature) => feature.checkSession?.(onEnd)).finally(() => {
    sessionCheck = undefined;
  });
  return sessionCheck;
}

export const nearbyAnswered = (granted: boolean) =>
  runAll((feature) => feature.onNearbyPermission?.(granted));

/** Offers a push message to the features in turn, until one has dealt with it. */
export const pushReceived: NonNullable<AppManifest['onPush']> = (message) =>
  features.some((feature) => feature.onPush?.(message));
