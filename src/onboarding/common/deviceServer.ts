import { FlagGlobal } from '../../app/flags';
import { getUrlWithParams } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';
import { Secure } from '../../app/secure';
import { send } from '../../app/server/exchange';
import { ApiUrlTable, deviceAddress } from '../../app/server/urls';
import type { DeviceTopicInfo } from './topics';

/**
 * What new devices are told over their own HTTP servers, in the home network by their IP address, else on
 * their access points. Older ones are also told which broker to use.
 */

type Topics = Pick<DeviceTopicInfo, 'topicSub' | 'topicPub'>;
export interface HomeWifi {
  wifiName: string;
  wifiPass: string;
}

/** How a device reaches the broker in use, in the words of devices. */
const broker = () => {
  const { server = '', port = 0, user: su = '', pass: sp = '' } = FlagGlobal.mqttServer ?? {};
  return { server, port, su, sp };
};

/** The broker and the topics, as they are sent in a datagram. */
export function getConfigString({ topicPub, topicSub }: Topics): string {
  const { server, port, su, sp } = broker();
  return JSON.stringify({ cmd: 2, server, port, topicPub, topicSub, su, sp });
}

/** Fails when nobody answers, and for what is no JSON. */
async function ask<T>(url: string, init?: RequestInit): Promise<T> {
  return JSON.parse((await send(url, init)).text);
}
const postJson = <T = object>(url: string, body: object) =>
  ask<T>(url, {
    method: 'POST',
    headers: { Accept: 'application/json', 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

export interface DeviceNetwork {
  ssid: string;
  /** dBm */
  rssi: number;
}

/** `root_id`, and on the device's access point the networks that it sees. */
export const getInfoConfigV4 = (ip?: string) =>
  ask<{ root_id?: string; wifis?: DeviceNetwork[] }>(ApiUrlTable.urlConfigGetInfoDeviceV4(ip));
interface OlderInfo {
  device_id?: string;
  APs?: DeviceNetwork[];
}
/** The same of older devices, on their access points. */
export const getInfoV2 = () => ask<OlderInfo>(ApiUrlTable.urlAPGetInfoDevice());
export const getInfoV3 = () => ask<OlderInfo>(ApiUrlTable.urlAPGetInfoDeviceV3());
export const getInfoDeviceHardWareByIP = (ip: string) => ask<{ id?: string }>(deviceAddress(ip));

/** What a device says to its settings. The oldest say nothing of the result. */
export interface Receipt {
  result?: unknown;
}
const ACCEPTED = 1;
export const isAccepted = ({ result }: Receipt): boolean => Number(result) === ACCEPTED;

/** Gives the topics to an older device in the home network. */
export const sendInfoServerToHardware = (ip: string, sub: string, pub: string) =>
  postJson(`${deviceAddress(ip)}setting/`, { ...broker(), pub, sub });

/** Gives everything to a device of the third version, on its access point. */
export function sendInfoServerToHardwareAP({ wifiName, wifiPass, ...topics }: HomeWifi & Topics) {
  const { server, port, su, sp } = broker();
  const { topicPub: pub, topicSub: sub } = topics;
  const wifi = { ssid: wifiName, pass: wifiPass };
  return postJson<Receipt>(ApiUrlTable.urlAPConfig2(), { ...wifi, server, port, su, sp, pub, sub });
}

/** The same to one of the second version, which takes it as a query. */
export function sendInfoServerToHardwareV2({ wifiName, wifiPass, ...topics }: HomeWifi & Topics) {
  const { server, port, su, sp } = broker();
  const { topicPub: pub, topicSub: sub } = topics;
  const wifi = { ssid: wifiName, pass: wifiPass };
  return ask<Receipt>(
    getUrlWithParams(ApiUrlTable.urlAPConfig(), { ...wifi, pub, sub, port, server, su, sp }),
  );
}

const postForm = (url: string, fields: Record<string, string>) => {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  return ask<Receipt>(url, { method: 'POST', body: form });
};
const sealed = (topic: string) =>
  Secure.encryptByKeyIVReturnB64(topic, Secure.defKeyV4, Secure.defIVV4);

/** Gives topics and network to a device of the fourth version, which knows its broker. */
export const sendConfigV4 = (
  { wifiName: ssid, wifiPass: pass, topicPub, topicSub }: HomeWifi & Topics,
  ip?: string,
) =>
  postForm(ApiUrlTable.urlConfigSetInfoDeviceV4(ip), {
    ...{ pub: sealed(topicPub), sub: sealed(topicSub) },
    ...{ ssid, pass },
  });

/** A number of any length, as it stands in JSON. */
const exactly = (digits: Numeric) =>
  /^\d+$/.test(String(digits)) ? String(digits) : JSON.stringify(digits);

/** Gives a device of the sixth version its network, and that of which it builds its topics. */
export const sendConfigV6 = (uid: Numeric, timestamp: Numeric, settings: object) =>
  postForm(ApiUrlTable.urlConfigSetInfoDeviceV6(), {
    data: `{"uid":${exactly(uid)},"timestamp":${exactly(timestamp)},${JSON.stringify(settings).slice(1)}`,
  });
