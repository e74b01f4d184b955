import { flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { hasRefused, type Question } from '../device/ask';
import { hearAfter } from '../device/askForState';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Frame } from '../device/family';
import { getRootType } from '../device/frameKey';
import { kindOf } from '../device/kinds';
import { addresseeOf } from '../device/lan/addressee';
import { getDeviceListByTopicPub } from '../device/lookup';
import { MQTTControl } from '../device/mqtt/send';
import { showSilence } from '../device/offline';
import { endCommanded, showCommanded } from '../device/silence';
import { updateDevices } from '../device/slices/room';

const familyOfHub = ({ topicpub }: DeviceRecord) => getDeviceListByTopicPub(topicpub);

/** Whoever speaks for the topic, wherever its remotes stand. */
export function hubOf(device: DeviceRecord): DeviceRecord | undefined {
  const family = familyOfHub(device);
  const speaker = addresseeOf(family, {});
  return kindOf(speaker?.root_type)?.isSpokesman
    ? speaker
    : (family.find(({ root_type }) => !FunctionCustom.isTypeIRChild(root_type)) ?? speaker);
}

/** It does not know the brand. The person hears of it where its words are read. */
export const refusesBrand = ({ err }: Frame) => err === 'not support brand';

/**
 * Has a hub send something for one of its remotes, or for itself. False when no road reaches it. `onOver` gets its answer;
 * none when it refuses or says nothing, of which the person has been told. It tells what it has set on an air-conditioner,
 * but may say nothing of a key, so it is asked how it is right after: then any word will do. Without one, it and its
 * remotes show as offline.
 */
export function tellHub(
  device: DeviceRecord,
  command: string,
  onOver?: (answer?: Frame) => void,
): boolean {
  const key = getRootType(device);
  const { brand, [key]: code }: Frame = JSON.parse(command);
  let isSent = false;
  let isThere = false;
  const question: Question = {
    ...{ device, command },
    isAnswer(word) {
      isThere = true;
      // About another air-conditioner somebody else has asked.
      const isAboutIt = word.brand === undefined || equalVal(word.brand, String(brand));
      return isAboutIt && (brand === undefined || equalVal(word[key], String(code)));
    },
    send(to, text) {
      isSent = MQTTControl.send(to, text);
      return isSent;
    },
  };
  const asked = hearAfter(question, hubOf(device));
  if (!isSent) {
    asked.catch(() => {});
    return false;
  }
  showCommanded(device);
  const words = { nameDevice: device.name };
  const hear = async (): Promise<Frame | undefined> => {
    try {
      const answer = await asked;
      if (!hasRefused(answer)) return refusesBrand(answer) ? undefined : answer;
      flashMessageShowWarning(translate('deviceRefused', words));
    } catch {
      if (!isThere) appStore.dispatch(updateDevices(familyOfHub(device).filter(showSilence)));
      flashMessageShowWarning(translate('deviceSilent', words));
    }
    return undefined;
  };
  hear()
    .then(onOver)
    .finally(() => endCommanded(device));
  return true;
}
