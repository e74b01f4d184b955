import { FlagGlobal } from '../../app/flags';
import { getUrlWithParams } from '../../app/helpers/values';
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
const postJson = (url: string, body: object) =>
  ask<object>(url, {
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
export const getInfoDeviceHardWareByIP = (ip: string) => ask<{ id?: string }>(deviceAddress(ip));

/** Gives the topics to an older device in the home network. */
export const sendInfoServerToHardware = (ip: string, sub: string, pub: string) =>
  postJson(`${deviceAddress(ip)}setting/`, { ...broker(), pub, sub });

/** Gives everything to a device of the third version, on its access point. */
export function sendInfoServerToHardwareAP({ wifiName, wifiPass, ...topics }: HomeWifi & Topics) {
  const { server, port, su, sp } = broker();
  const { topicPub: pub, topicSub: sub } = topics;
  const wifi = { ssid: wifiName, pass: wifiPass };
  return postJson(ApiUrlTable.urlAPConfig2(), { ...wifi, server, port, su, sp, pub, sub });
}

/** The same to one of the second version, which takes it as a query. */
export function sendInfoServerToHardwareV2({ wifiName, wifiPass, ...topics }: HomeWifi & Topics) {
  const { server, port, su, sp } = broker();
  const { topicPub: pub, topicSub: sub } = topics;
  const wifi = { ssid: wifiName, pass: wifiPass };
  return ask<object>(
    getUrlWithParams(ApiUrlTable.urlAPConfig(), { ...wifi, pub, sub, port, server, su, sp }),
  );
}

const ACCEPTED = 1;
const sealed = (topic: string) =>
  Secure.encryptByKeyIVReturnB64(topic, Secure.defKeyV4, Secure.defIVV4);

/** Gives topics and network to a device of the fourth version, which knows its broker. False when it refuses. */
export async function sendConfigV4(
  { wifiName, wifiPass, topicPub, topicSub }: HomeWifi & Topics,
  ip?: string,
) {
  const form = new FormData();
  form.append('pub', sealed(topicPub));
  form.append('sub', sealed(topicSub));
  form.append('ssid', wifiName);
  form.append('pass', wifiPass);
  const reply = await ask<{ result?: unknown }>(ApiUrlTable.urlConfigSetInfoDeviceV4(ip), {
    method: 'POST',
    body: form,
  });
  return Number(reply.result) === ACCEPTED;
}
