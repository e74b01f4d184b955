import { COLLECTION_BASE_V3 } from '../app/constants/collections';
import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { Id } from '../app/records';
import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { DeviceCmd } from '../device/frames/DeviceCmd';
import { MqttControlNew } from '../device/mqtt/send';
import type { CollectionRecord } from './records';
import { startAction } from './startAction';

/** Here the server hears which scenes a user wants. */
const getTopicRunCollection = (userId: Id) => `u/${userId}/collection`;

/**
 * Lets the server run a scene. All apps share one login at the broker: the request is sealed with the
 * session's token, so that nobody runs the scenes of others.
 */
export function runCollectionPress({ id }: Pick<CollectionRecord, 'id'>) {
  const user = currentUser();
  if (!user) return;
  MqttControlNew.sendCmdWithTopic(
    user.token_id,
    DeviceCmd.sendCmdRunCollectionPress(id),
    getTopicRunCollection(user.id),
  );
}

/** Somebody has pressed a scene. Gives at its end whether it was told to run; otherwise the person has heard why not. */
export async function pressCollection(collection: CollectionRecord): Promise<boolean> {
  if (!equalVal(collection.version, COLLECTION_BASE_V3)) {
    vibrateOnCommand();
    return startAction(collection);
  }
  if (!appStore.getState().socket.socket?.isConnected()) {
    flashMessageShowWarning(translate('warningNotInternet'));
    return false;
  }
  vibrateOnCommand();
  runCollectionPress(collection);
  return true;
}
