import type { DeviceRecord } from '../app/records';
import { Secure } from '../app/secure';
import { FunctionCustom } from '../device/FunctionCustom';
import type { Frame } from '../device/family';
import { getRootType } from '../device/frameKey';
import { userNumber } from '../device/frames/DeviceCmd';
import { frameText } from '../device/frames/frame';
import { getMetaDataGatewayTypeDevice } from '../device/lan/gateway';
import { parseFrame } from '../device/mqtt/router';

/** Where frames are written on a peripheral, and where its own come from. */
export interface Pipe {
  service: string;
  write: string;
  notify: string;
}

export const SERVICE_CONTROL = '6e400001-b5a3-f393-e0a9-e50e24dcca9e';
/** doors, gates, locks, clock switches, LED drivers, and all that is set up over Bluetooth */
export const controlPipe: Pipe = {
  service: SERVICE_CONTROL,
  write: '6e400002-b5a3-f393-e0a9-e50e24dcca9e',
  notify: '6e400003-b5a3-f393-e0a9-e50e24dcca9e',
};
export const KEY_SERVICE_CONFIG_DEVICE_MESH = '1827';
/** mesh devices that have no gateway, or none yet */
export const meshPipe: Pipe = {
  service: KEY_SERVICE_CONFIG_DEVICE_MESH,
  write: '2ADB',
  notify: '2ADC',
};
/** mesh devices of a gateway's network: doors, and wall modules that the gateway lets speak */
export const proxyPipe: Pipe = { service: '1828', write: '2ADD', notify: '2ADE' };

/** Seals the frames of a link. `open` fails, or gives a text without sense, when the key does not fit. */
export interface Cipher {
  seal: (text: string) => Uint8Array;
  open: (bytes: Uint8Array) => string;
}

export const ownKey = (rootId: string): Cipher => ({
  seal: (text) => Secure.encryptById(rootId, text),
  open: (bytes) => Secure.decryptById(rootId, bytes),
});
export const defaultKey: Cipher = {
  seal: (text) => Secure.encrypt(text),
  open: (bytes) => Secure.decrypt(bytes),
};
/** The keys of the gateway's network that the device belongs to. */
export function networkKeys(device: DeviceRecord): Cipher {
  const network = getMetaDataGatewayTypeDevice(device);
  if (!network) throw new Error('The network of the device is not known');
  const { netkey, appkey } = network;
  return {
    seal: (text) => Secure.encryptNetAppKey(text, netkey, appkey),
    open: (bytes) => Secure.decryptByNetAppKey(bytes, netkey, appkey),
  };
}
/** Only for devices that are just given the keys of a network. */
export const noKey: Cipher = {
  seal: (text) => new TextEncoder().encode(text),
  open: (bytes) => new TextDecoder().decode(bytes),
};

/** A sensor that the phone speaks to itself. */
export const isOpenSensor = ({ root_type: kind }: DeviceRecord): boolean =>
  FunctionCustom.isTypeSensorWithOutHS(kind) || FunctionCustom.isTypeStairSensor(kind);

export interface Way {
  pipe: Pipe;
  cipher: Cipher;
}
/** How a device is spoken to, from the opening of its link to the end. */
export function wayTo(device: DeviceRecord): Way {
  if (FunctionCustom.isTypeDoorMesh(device.root_type))
    return { pipe: proxyPipe, cipher: networkKeys(device) };
  if (isOpenSensor(device)) return { pipe: meshPipe, cipher: defaultKey };
  return { pipe: controlPipe, cipher: ownKey(device.root_id) };
}

/** Opens a session; the device answers with the same code and a one-time password. */
export const discover_Complete = 35;
/** The one-time password, sent back; the device answers with the same code: the session is open. */
export const author_Connection = 36;

/** The member of a device's frames that holds their code, on its own link. */
export const bleKeyOf = (device: DeviceRecord) => getRootType(device, false, true);

export const sessionStart = (frameKey: string) =>
  frameText({ [frameKey]: discover_Complete, u: userNumber() });

/** ms after which the rest of a frame no longer comes */
const PATIENCE = 1000;
/** A frame has fewer pieces, even in the shortest notifications. */
const MOST_PIECES = 64;

/** Reads a link: puts together the frames that a peripheral notifies in pieces, and drops what is none. */
export class FrameReader {
  private pieces: Uint8Array[] = [];
  private lastAt = 0;

  constructor(private open: Cipher['open']) {}

  take(piece: Uint8Array): Frame | undefined {
    const now = Date.now();
    if (now - this.lastAt > PATIENCE) this.pieces = [];
    this.lastAt = now;
    this.pieces = [...this.pieces, piece].slice(-MOST_PIECES);
    // What stands before the beginning of the frame is the rest of one that was lost.
    for (let from = this.pieces.length - 1; from >= 0; from--) {
      const frame = this.read(this.pieces.slice(from));
      if (!frame) continue;
      this.pieces = [];
      return frame;
    }
  }

  private read(pieces: Uint8Array[]): Frame | undefined {
    try {
      const frame = parseFrame(this.open(Uint8Array.from(pieces.flatMap((piece) => [...piece]))));
      return frame && Object.keys(frame).length > 0 ? frame : undefined;
    } catch {
      // Not sealed with this key, or not all of it yet.
    }
  }
}
