import { ACTION_OFF, ACTION_ON } from '../app/constants/actions';
import { flashMessageShowError } from '../app/flash';
import { isIos } from '../app/helpers/phone';
import { isPhoneNumber, removeVietnameseTones } from '../app/helpers/values';
import { openAddress } from '../app/openAddress';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { getDeviceListByTopicPub } from '../device/lookup';
import { getPhoneOfSim } from './sim';

// Devices with a SIM card obey SMS, which people send from their phone: also where it has no internet.

/** Ends a field of the message, so it cannot stand in a name. */
const plain = ({ name }: DeviceRecord) => name.replace(/[;\r\n]+/g, ' ');

/** What switches a channel. */
export function textToTurn(device: DeviceRecord, isOn: boolean) {
  const code = (Number(device.index_in_root) - 1) * 2 + (isOn ? ACTION_ON : ACTION_OFF);
  return `00 ${code};${plain(device)}, ${isOn ? 'Bat' : 'Tat'};`;
}

/** What asks for the state of all channels. */
export const textToAsk = ({ topicpub }: DeviceRecord) =>
  `01;${getDeviceListByTopicPub(topicpub)
    .map((channel) => `${plain(channel)};`)
    .join('')}`;

/** Opens the phone's messages with a text to the device; the person sends it. */
export async function openSms(text: string, device: DeviceRecord) {
  const phone = getPhoneOfSim(device);
  if (!isPhoneNumber(phone)) return flashMessageShowError(translate('notGetPhone'));
  const body = encodeURIComponent(removeVietnameseTones(text));
  const isOpen = await openAddress(`sms:${phone}${isIos ? '&' : '?'}body=${body}`);
  if (!isOpen) flashMessageShowError(translate('sim.noMessages'));
}
