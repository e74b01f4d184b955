import { isRefusal, refused } from '../../app/messages/errors';
import { flashMessageShowWarning } from '../../app/messages/flash';
import type { DeviceRecord } from '../../app/records';
import { ignoreFailure } from '../../platform/ignoreFailure';
import { untilReachable } from '../control/whenReachable';
import { requestAnyReply } from '../reach/requestStates';
import { unreachable } from '../reach/unreachable';
import { isAllowedToSet } from './permissions';

/**
 * The latest pairing that this phone has started for a device, by root id, until the device reports the result or the
 * user cancels
 */
const pairing = new Map<string, symbol>();

/**
 * Ends the pairing of a device: it has reported the result, it doesn't respond, or the user has cancelled. All phones in
 * the house receive the result; true on the phone that adds the remote.
 */
export const endRemoteLearning = ({ root_id }: DeviceRecord): boolean => pairing.delete(root_id);

/**
 * Puts a device into pairing mode for a new remote. If the app is still connecting, waits for that first, unless
 * `endRemoteLearning` is called meanwhile. If the device doesn't reply, shows a message and calls `onTimeout`.
 */
export function startRemoteLearning(device: DeviceRecord, command: string, onTimeout: () => void) {
  const current = Symbol();
  const isCurrent = () => pairing.get(device.root_id) === current;
  pairing.set(device.root_id, current);
  const wasAllowed = isAllowedToSet(device);
  const learn = async () => {
    const waiting = untilReachable(device);
    if (waiting) await waiting;
    if (!isCurrent()) return;
    // The owner may have withdrawn the permission in the meantime.
    if (wasAllowed && !isAllowedToSet(device)) throw refused('noAdmin');
    await requestAnyReply({ device, command });
  };
  learn().catch((error) => {
    ignoreFailure(error);
    if (!isCurrent()) return;
    endRemoteLearning(device);
    flashMessageShowWarning(isRefusal(error) ? error : unreachable(device));
    onTimeout();
  });
}
