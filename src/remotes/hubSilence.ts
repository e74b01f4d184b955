import { flashMessageShowWarning } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { askForState } from '../device/askForState';
import { FunctionCustom } from '../device/FunctionCustom';
import { kindOf } from '../device/kinds';
import { addresseeOf } from '../device/lan/addressee';
import { getDeviceListByTopicPub } from '../device/lookup';
import { showSilence } from '../device/offline';
import { awaitWord } from '../device/silence';
import { updateDevices } from '../device/slices/room';

/**
 * Asks the hub that has been told to send something whether it is there: of the keys that it sends it says nothing.
 * Without a word from it, it and its remotes show as offline. `device` is the hub, or one of its remotes.
 */
export function watchHub({ topicpub, name }: DeviceRecord, onSilence?: () => void) {
  const family = () => getDeviceListByTopicPub(topicpub);
  // Whoever speaks for the topic, wherever its remotes stand.
  const speaker = addresseeOf(family(), {});
  const hub = kindOf(speaker?.root_type)?.isSpokesman
    ? speaker
    : (family().find(({ root_type }) => !FunctionCustom.isTypeIRChild(root_type)) ?? speaker);
  if (!speaker || !hub) return;
  awaitWord(speaker, () => {
    onSilence?.();
    appStore.dispatch(updateDevices(family().filter(showSilence)));
    flashMessageShowWarning(translate('deviceSilent', { nameDevice: name }));
  });
  askForState([hub]);
}
