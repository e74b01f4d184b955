import { FunctionCustom } from '../device/FunctionCustom';

const plain = (mac: unknown) => String(mac).replace(/:/g, '').toUpperCase();

/** Is it the device with this Bluetooth address? Frames write addresses with and without colons. */
export const isAt = (mac: unknown) => (rootId: string) =>
  plain(FunctionCustom.getMacAddressByRootID(rootId)) === plain(mac);
