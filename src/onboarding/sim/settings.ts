import { TOPIC_SIM } from '../../app/constants/topics';
import { base64ToBytes, bytesToBase64 } from '../../app/helpers/base64';
import type { Id, Numeric } from '../../app/records';
import { Secure } from '../../app/secure';
import { userNumber } from '../../device/frames/DeviceCmd';
import { frameText } from '../../device/frames/frame';
import { allKinds } from '../../device/kinds';
import { MQTTControl, MqttControlNew } from '../../device/mqtt/send';
import type { TopicReader } from '../../device/mqtt/topics';
import { getTopicPubByTopicSub } from '../../device/topics';

/** Devices with a SIM card need no network of the house: over the broker they are told whose they are. */

/** The part of a card's number by which its device is known. The first two digits and the last ones are left out. */
export const simIdOf = (iccid: string): string => (iccid.length >= 19 ? iccid.slice(2, 18) : iccid);

/** An id that a person has typed, or that a code holds, must not change the topic. */
export const isSimId = (text: string): boolean => /^[\w-]+$/.test(text);

const settingsTopic = (simId: string) => `${TOPIC_SIM}/${simId}/settings`;
export const createTopicSubSim = (userId: Id, rootId: string, code: Numeric) =>
  `u/${userId}/${TOPIC_SIM}/${rootId}/active/${code}`;

interface SimAnswer {
  /** root id of the device */
  device_id: string;
  result: number;
}
export const SIM_RESULT_SUCCESS = 1;

const waiting = new Map<string, (answer?: SimAnswer) => void>();

export const checkMessageConfigSim: TopicReader = ({ topic, bytes }) => {
  const answer = waiting.get(topic);
  if (answer)
    answer(JSON.parse(Secure.decrypt(base64ToBytes(new TextDecoder().decode(bytes).trim()))));
};

/**
 * Tells the device whose it is, and under which code it is to be heard. Gives its answer, or nothing when it is
 * silent for `limit` ms. Fails without a connection to the broker.
 */
export function sendMessageConfig(simId: string, code: number, limit: number) {
  const topic = settingsTopic(simId);
  const answers = getTopicPubByTopicSub(topic);
  // All sorts read the same message.
  const sorts = allKinds().flatMap(({ kind, road }) => (road === 'sim' ? [[kind, 1]] : []));
  const text = frameText({
    ...{ [TOPIC_SIM]: 1, u: userNumber(), code },
    ...Object.fromEntries(sorts),
  });
  // Its end would end this one too.
  waiting.get(answers)?.();
  return new Promise<SimAnswer | undefined>((resolve, reject) => {
    const end = (answer?: SimAnswer) => {
      clearTimeout(timer);
      waiting.delete(answers);
      MQTTControl.unSubscribe(answers);
      resolve(answer);
    };
    const timer = setTimeout(end, limit);
    waiting.set(answers, end);
    MQTTControl.subscribe(answers);
    if (MqttControlNew.sendCmdNoEncrypt(bytesToBase64(Secure.encrypt(text)), topic)) return;
    reject(new Error('No connection to the broker'));
    end();
  });
}
