import { errorText, flashMessageShowWarning, ToastJS } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { pause } from '../../app/waiting';
import { familyOf } from '../../device/family';
import { type ConfigOrigin, showConfigError } from '../../device/helpers/configErrors';
import { isAllowConfig } from '../../device/helpers/setUp';
import { fetchListRoom } from '../../device/loading';
import { getDeviceListByRootID } from '../../device/lookup';
import { addDeviceRoot } from '../../device/requests';
import { isRootId } from '../../device/topics';
import { SAVE } from './steps';
import type { DeviceTopicInfo } from './topics';
import type { RunControl } from './useRun';

/** A device that has taken its settings and now gets its place in the house. */
export interface Newcomer {
  topics: DeviceTopicInfo;
  /** Registers it, where that takes more than its topics. It runs again after a failure. */
  register?: () => Promise<DeviceRecord[]>;
  /** what a device that the house knows needs besides its old topics */
  restore?: () => unknown;
  /** There is nothing to name: the house knows the device, or it has its name with its place. */
  onDone: () => void;
  from?: ConfigOrigin;
}

/** ms for which the result is shown before the screen goes on */
export const RESULT = 500;

const registerWithTopics = async ({ rootId, topicSub, topicPub }: DeviceTopicInfo) => {
  const user = currentUser();
  return user ? (await addDeviceRoot(user, rootId, topicSub, topicPub)).data : [];
};

/**
 * The second half of every road on which a device comes into the house: it is registered, or restored when
 * the house knows it. What fails can be tried again.
 */
export async function finishOnboarding(device: Newcomer, run: RunControl): Promise<void> {
  const { topics, register = () => registerWithTopics(topics), restore, from } = device;
  const { rootId, isRestoreDevice } = topics;
  const again = () => finishOnboarding(device, run);
  run.reach(SAVE, isRestoreDevice ? translate('configRestoreDevice') : undefined);
  if (!isRestoreDevice && !(isRootId(rootId) && isAllowConfig(rootId))) {
    run.fail(translate('configDeviceNotSupport'));
    return flashMessageShowWarning(translate('configDeviceNotSupport'));
  }
  try {
    if (isRestoreDevice) {
      await restore?.();
      appStore.dispatch(fetchListRoom('device restored'));
      const [known] = getDeviceListByRootID(rootId);
      if (known) familyOf(known.root_type)?.recover?.(known);
      ToastJS.show(translate('configRestoreDeviceSuccess'));
      run.complete();
      await pause(RESULT);
      return device.onDone();
    }
    const records = await register();
    appStore.dispatch(fetchListRoom('onboarding'));
    run.complete(records);
    if (records.length > 0) return;
    await pause(RESULT);
    device.onDone();
  } catch (error) {
    const code = errorText(error);
    // The device has its settings already: it can be saved as soon as the phone has a network again.
    if (code === translate('noInternetText'))
      return run.fail(translate('connectNetworkSave'), again);
    run.fail(translate('configSaveFail', { error: code }), again);
    // A server that gives no answer has refused nothing.
    if (code !== translate('error_load_data'))
      showConfigError({ code, message: translate('config.refused'), id: rootId }, from, again);
  }
}
