import { META_KEY_IR_ROOT_ID } from '../../app/constants/metaKeys';
import { base64ToBytes, bytesToBase64 } from '../../app/helpers/base64';
import { equalVal } from '../../app/helpers/values';
import type { DeviceMetaEntry, DeviceRecord, WordArray } from '../../app/records';
import { Secure } from '../../app/secure';
import { extraOf } from '../extraOf';
import { FunctionCustom } from '../FunctionCustom';
import { asks } from '../kinds';
import { getMetaDataGatewayTypeDevice, isDeviceLan } from '../lan/gateway';

/** Root id of the IR hub that sends for an IR remote. */
export const getIRRootIRByMeta = (meta: DeviceMetaEntry[] | undefined): string =>
  meta?.find((entry) => equalVal(entry.meta_key, META_KEY_IR_ROOT_ID))?.value ?? '';

interface Cipher {
  encrypt: (text: string) => Uint8Array;
  decrypt: (bytes: Uint8Array) => string;
}

const cipherOfId = (id: string): Cipher => ({
  encrypt: (text) => Secure.encryptById(id, text),
  decrypt: (bytes) => Secure.decryptById(id, bytes),
});

/** "u/<user>/<root id>/<seconds>": RF remotes are addressed on their hub's topic. */
const hubIdOf = (device: DeviceRecord) => device.topicsub.split('/')[2] ?? '';

/**
 * What each record was told last, by its key, and the bytes it became: a device hears the same few commands all day
 * (on, off, how are you), and a state round asks every one of them.
 */
const lastTold = new WeakMap<WordArray, Map<string, Uint8Array>>();
const REMEMBERED = 4;

function sealWithOwnKey(text: string, key: WordArray, iv: WordArray): Uint8Array {
  let told = lastTold.get(key);
  if (!told) {
    told = new Map();
    lastTold.set(key, told);
  }
  let sealed = told.get(text);
  if (!sealed) {
    if (told.size === REMEMBERED) told.clear();
    sealed = Secure.encryptByKeyIV(text, key, iv);
    told.set(text, sealed);
  }
  return sealed;
}

function cipherOfRecord(device: DeviceRecord): Cipher {
  const { aesKey, aesIV, root_id: id } = device;
  return {
    encrypt: (text) =>
      aesKey && aesIV ? sealWithOwnKey(text, aesKey, aesIV) : Secure.encryptById(id, text),
    // What is heard of a lock says the hub in whose care it is.
    decrypt: (bytes) => Secure.decryptById(extraOf(device).hubId || id, bytes),
  };
}

const isRadio = asks(({ sort, radio }) => radio || sort === 'radioRemote');

/** Whose key seals the frames of a device. None for a gateway's device whose network is unknown. */
function cipherOf(device: DeviceRecord): Cipher | undefined {
  const kind = device.root_type;
  if (isDeviceLan(kind)) {
    const network = getMetaDataGatewayTypeDevice(device);
    return network
      ? {
          encrypt: (text) => Secure.encryptNetAppKey(text, network.netkey, network.appkey),
          decrypt: (bytes) => Secure.decryptByNetAppKey(bytes, network.netkey, network.appkey),
        }
      : undefined;
  }
  if (FunctionCustom.isTypeIRChild(kind)) return cipherOfId(getIRRootIRByMeta(device.meta));
  if (isRadio(kind)) return cipherOfId(hubIdOf(device));
  return cipherOfRecord(device);
}

/** The same for the older send layer, which knows no gateways. */
function olderCipherOf(device: DeviceRecord): Cipher {
  const kind = device.root_type;
  if (FunctionCustom.isTypeIRChild(kind)) return cipherOfId(getIRRootIRByMeta(device.meta));
  const isOnHubTopic = FunctionCustom.isTypeHsRf(kind) || isRadio(kind);
  return isOnHubTopic ? cipherOfId(hubIdOf(device)) : cipherOfRecord(device);
}

export const base64Arr = bytesToBase64;

/** What is published: sealed bytes; devices with a SIM card take them as base64 text. */
export type Payload = Uint8Array | string;

const inForm = (device: DeviceRecord, sealed: Uint8Array): Payload =>
  FunctionCustom.isTypeSim(device.root_type) ? base64Arr(sealed) : sealed;

export function encryptAesCmdToSend(device: DeviceRecord, command: string): Payload | undefined {
  const cipher = cipherOf(device);
  return cipher && inForm(device, cipher.encrypt(command));
}

export const encryptForOlderSend = (device: DeviceRecord, command: string): Payload =>
  inForm(device, olderCipherOf(device).encrypt(command));

/** The text of a payload, or the empty text when it cannot be opened. */
export function decryptCmdFromByte(device: DeviceRecord, payload: Payload): string {
  try {
    const bytes = typeof payload === 'string' ? base64ToBytes(payload) : payload;
    const text = cipherOf(device)?.decrypt(bytes) ?? '';
    return text === '{}' ? '' : text;
  } catch {
    return '';
  }
}

/** The form in which the server keeps commands of scenes and timers. */
export function encryptAesB64Cmd(device: DeviceRecord, command: string): string {
  const payload = encryptAesCmdToSend(device, command);
  if (payload === undefined) return '';
  return typeof payload === 'string' ? btoa(payload) : base64Arr(payload);
}

export function decryptAesB64Cmd(device: DeviceRecord, stored: string): string {
  try {
    const isSim = FunctionCustom.isTypeSim(device.root_type);
    return decryptCmdFromByte(device, isSim ? atob(stored) : base64ToBytes(stored));
  } catch {
    return '';
  }
}
