import { isRootId } from '../../device/topics';
import {
  type DeviceNetwork,
  getInfoConfigV4,
  getInfoV2,
  getInfoV3,
  type HomeWifi,
  isAccepted,
  type Receipt,
  sendConfigV4,
  sendConfigV6,
  sendInfoServerToHardwareAP,
  sendInfoServerToHardwareV2,
} from '../common/deviceServer';
import type { DeviceTopicInfo, TopicParts } from '../common/topics';

/** Speaks to a new device on the access point that it has opened, in the words of its version. */

/** It stands at the end of the access point's name; the oldest devices, of the second version, tell none. */
const versionOf = (accessPoint: string) => Number(/[-_]v(\d)$/i.exec(accessPoint)?.[1] ?? 2);

/** Newer devices are busy with their answer: they are asked only when it is needed. */
export const mayBeAskedAtOnce = (accessPoint: string) => versionOf(accessPoint) < 5;

export interface NewDevice {
  rootId: string;
  /** that it sees */
  networks: DeviceNetwork[];
}

/** Who is it? Several versions answer to the same question: the first answer counts. */
export async function getInfoDeviceAP(accessPoint: string): Promise<NewDevice> {
  const version = versionOf(accessPoint);
  const newer = getInfoConfigV4().then(({ root_id, wifis }) => ({ id: root_id, seen: wifis }));
  const older = async () => {
    const { device_id, APs } = await (version === 3 ? getInfoV3() : getInfoV2());
    return { id: device_id, seen: APs };
  };
  const answers = version === 5 ? [newer] : [newer, older()];
  return Promise.any(
    answers.map(async (answer) => {
      const { id: rootId = '', seen: networks = [] } = await answer;
      if (!isRootId(rootId)) throw new Error('The device does not say who it is');
      return { rootId, networks };
    }),
  );
}

class Refused extends Error {}

/** `silent`: the phone has often left the access point before the device can answer. */
type Outcome = 'taken' | 'refused' | 'silent';

export async function sendInfoToDevice(
  accessPoint: string,
  topics: DeviceTopicInfo & TopicParts,
  wifi: HomeWifi,
  /** where it stands among others */
  place?: object,
): Promise<Outcome> {
  const version = versionOf(accessPoint);
  const settings = { ...wifi, ...topics };
  const sent: Promise<Receipt>[] = [];
  if (version === 6) {
    const { wifiName: ssid, wifiPass: pass } = wifi;
    sent.push(sendConfigV6(topics.userId, topics.timestampToSave, { ssid, pass, ...place }));
  } else sent.push(sendConfigV4(settings));
  if (version === 3) sent.push(sendInfoServerToHardwareAP(settings));
  if (version === 2) sent.push(sendInfoServerToHardwareV2(settings));

  const isTaken = sent.map(async (answer) => {
    const receipt = await answer;
    if (receipt.result !== undefined && !isAccepted(receipt)) throw new Refused();
  });
  // A device that has taken its settings leaves: what else it was sent is answered by nobody.
  return Promise.any(isTaken).then(
    () => 'taken',
    ({ errors }: AggregateError) =>
      errors.some((error) => error instanceof Refused) ? 'refused' : 'silent',
  );
}
