import { Gate_MAC, SDR_MAC } from '../app/constants/metaKeys';
import { bytesToBase64 } from '../app/helpers/base64';
import type { DeviceRecord } from '../app/records';
import { FunctionCustom } from '../device/FunctionCustom';
import { asks } from '../device/kinds';
import { metaEntry } from '../device/metaEntry';

type MacBle = DeviceRecord['macble'];

/** The maker's number among the Bluetooth companies, as it stands before the address in advertisements. */
const COMPANY = [0x59, 0x00];

const tellsAsText = asks(({ tellsAddressIn }) => tellsAddressIn === 'text');
const tellsAsBytes = asks(({ tellsAddressIn }) => tellsAddressIn === 'bytes');

/** `bytes`: lowest first, as the door tells and advertises them. */
const ofBytes = (bytes: number[]): MacBle => ({
  android: [...bytes]
    .reverse()
    .map((byte) => byte.toString(16).padStart(2, '0'))
    .join(':'),
  ios: bytesToBase64(Uint8Array.from([...COMPANY, ...bytes])),
});

/** By what a door or gate is known among the Bluetooth devices nearby, from the address that it reports. */
export function handlerMacBle(kind: string, mac: unknown): MacBle {
  if (tellsAsBytes(kind)) return Array.isArray(mac) ? ofBytes(mac.map(Number)) : undefined;
  if (!tellsAsText(kind) || typeof mac !== 'string') return;
  return { android: mac.toLowerCase(), ios: btoa(mac) };
}

/** The same from the address that the server keeps. */
export function handlerMacBleOffline(kind: string, address: string | undefined): MacBle {
  if (!address) return;
  if (tellsAsText(kind)) return { android: address.toLowerCase(), ios: address };
  const bytes = (address.match(/[\da-f]{2}/gi) ?? []).map((pair) => Number.parseInt(pair, 16));
  return tellsAsBytes(kind) && bytes.length === 6 ? ofBytes(bytes.reverse()) : undefined;
}

/** Under which the server keeps that address. */
export const macKeyOf = (kind: string) => (FunctionCustom.isTypeGate(kind) ? Gate_MAC : SDR_MAC);

/** Gives a door or gate the address by which Bluetooth finds it, as the server remembers it. */
export function readAddress(device: DeviceRecord) {
  const kind = device.root_type;
  const entry = metaEntry(device, macKeyOf(kind));
  device.macble = handlerMacBleOffline(kind, entry?.value) ?? device.macble;
}

/** Frames that only tell versions have zeros in place of the address. */
export const isMacDoNotCare = (mac: unknown): boolean =>
  mac === undefined || JSON.stringify(mac).includes('0,0,0,0,0,0');
