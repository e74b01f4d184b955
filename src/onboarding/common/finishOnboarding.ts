import { errorText, flashMessageShowWarning, ToastJS } from '../../app/flash';
import { NoAnswer, Unheard } from '../../app/server/exchange';
import { setLoadingSave } from '../../app/slices/apConfig';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { pause } from '../../app/waiting';
import { familyOf } from '../../device/family';
import { type ConfigOrigin, showConfigError } from '../../device/helpers/configErrors';
import { isAllowConfig } from '../../device/helpers/setUp';
import { fetchListRoom } from '../../device/loading';
import { getDeviceListByRootID } from '../../device/lookup';
import { type Registration, registerNew } from '../../device/registrars';
import { isRootId } from '../../device/topics';
import { onceOnline } from './online';
import { SAVE } from './steps';
import type { DeviceTopicInfo } from './topics';
import { noteUnsaved, settleUnsaved, unsavedDevices, whose } from './unsaved';
import { banners, type RunControl } from './useRun';

/** A device that has taken its settings and now gets its place in the house. */
interface Newcomer {
  topics: DeviceTopicInfo;
  /** how it is registered, where that takes more than its topics */
  registration?: Registration;
  /** how the server is told what is new about a device that the house knows */
  restoration?: Registration;
  /** There is nothing to name: the house knows the device, or it has its name with its place. */
  onDone: () => void;
  from?: ConfigOrigin;
}

/** ms for which the result is shown before the screen goes on */
export const RESULT = 500;
/** ms between two attempts to save a device: twice as long each time */
const FIRST_PAUSE = 10_000;
const LONGEST_PAUSE = 300_000;

// by root id
const saving = new Set<string>();
/** what ends the wait of those that are saved later */
const waits = new Map<string, () => void>();
const endWait = (rootId: string) => {
  waits.get(rootId)?.();
  waits.delete(rootId);
};

function note({ topics, registration, restoration }: Newcomer, owner: string) {
  if (!topics.isRestoreDevice) noteUnsaved(topics, owner, registration);
  else if (restoration) noteUnsaved(topics, owner, restoration);
}

/** Saves a device as soon as the phone has the internet, which it has not on the access point of a device. */
export function finishOnline(
  device: Newcomer,
  run: RunControl,
  { owner = whose(), wait = 0, nextWait = FIRST_PAUSE } = {},
) {
  const { rootId } = device.topics;
  note(device, owner);
  endWait(rootId);
  const save = () => {
    endWait(rootId);
    if (owner === whose()) finishOnboarding(device, run, nextWait);
  };
  waits.set(rootId, onceOnline(save, wait));
}

/** Goes on with what was left when the app was closed, or when the person turned to another house. */
export function saveUnsaved() {
  for (const { isRestoreDevice = false, registration, ...device } of unsavedDevices()) {
    const { rootId, topicSub, topicPub } = device;
    if (saving.has(rootId) || waits.has(rootId)) continue;
    const topics = { rootId, topicSub, topicPub, isRestoreDevice };
    const how = isRestoreDevice ? { restoration: registration } : { registration };
    finishOnline({ topics, ...how, onDone: () => {} }, banners);
  }
}

/**
 * The second half of every road on which a device comes into the house: it is registered, or restored when
 * the house knows it. What fails can be tried again; without the internet that happens by itself.
 */
export async function finishOnboarding(
  device: Newcomer,
  run: RunControl,
  wait = FIRST_PAUSE,
): Promise<void> {
  const { topics, registration, restoration, from } = device;
  const { rootId, isRestoreDevice } = topics;
  const owner = whose();
  const again = () => finishOnboarding(device, run);
  run.reach(SAVE, isRestoreDevice ? translate('configRestoreDevice') : undefined);
  if (!isRestoreDevice && !(isRootId(rootId) && isAllowConfig(rootId))) {
    settleUnsaved(rootId);
    run.fail(translate('configDeviceNotSupport'));
    return flashMessageShowWarning(translate('configDeviceNotSupport'));
  }
  endWait(rootId);
  saving.add(rootId);
  appStore.dispatch(setLoadingSave(true));
  try {
    note(device, owner);
    if (isRestoreDevice) {
      if (restoration) await registerNew(topics, restoration);
      settleUnsaved(rootId);
      appStore.dispatch(fetchListRoom('device restored'));
      const [known] = getDeviceListByRootID(rootId);
      if (known) familyOf(known.root_type)?.recover?.(known);
      ToastJS.show(translate('configRestoreDeviceSuccess'));
      run.complete();
      await pause(RESULT);
      return device.onDone();
    }
    const records = await registerNew(topics, registration);
    settleUnsaved(rootId);
    appStore.dispatch(fetchListRoom('onboarding'));
    run.complete(records);
    if (records.length > 0) return;
    await pause(RESULT);
    device.onDone();
  } catch (error) {
    if (error instanceof NoAnswer) {
      run.fail(translate('connectNetworkSave'), again, true);
      const nextWait = Math.min(2 * wait, LONGEST_PAUSE);
      return finishOnline(device, run, { owner, wait, nextWait });
    }
    const code = errorText(error);
    run.fail(translate('configSaveFail', { error: code }), again);
    // A server that is not understood has refused nothing.
    if (error instanceof Unheard) return;
    settleUnsaved(rootId);
    if (!run.hasLeft?.())
      showConfigError({ code, message: translate('config.refused'), id: rootId }, from, again);
  } finally {
    saving.delete(rootId);
    appStore.dispatch(setLoadingSave(false));
  }
}
