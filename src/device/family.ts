import type { DeviceRecord } from '../app/records';

/** A decrypted command or reply: the kind is the key of its code. */
export type Frame = Record<string, unknown>;

/** One message of a device. */
export interface DeviceReply {
  /** the record that the message concerns; for a gateway's own messages the gateway */
  device: DeviceRecord;
  /** all records that listen on the message's topic: the channels of the device, or a gateway's children */
  devices: DeviceRecord[];
  frame: Frame;
  road: 'mqtt' | 'tcp' | 'ble';
  topic: string;
}

/** Doors and gates can be told to open, stop or close without opening their screen. */
export type ControlMode = 'mode1' | 'mode2' | 'mode3' | false;

/**
 * A family of device kinds: all that differs from kind to kind, as data where it can be. Code outside the
 * family asks this definition and never lists kinds itself.
 */
export interface DeviceFamily {
  name: string;
  kinds: readonly string[];

  /** Brings what the device reports into its records. Without it the family's replies are ignored. */
  onReply?: (reply: DeviceReply) => void;
  /**
   * Reads the payload itself, before anything is decrypted (kinds with an envelope of their own).
   */
  onRawReply?: (device: DeviceRecord, payload: { bytes: Uint8Array; text: string }) => void;
  /** Asks the device for its state; without it the common information request (code 105) is sent. */
  askState?: (device: DeviceRecord) => void;
  /** The default control, behind a tap on the tile: sends a command or opens the control screen. */
  control: (device: DeviceRecord, mode: ControlMode) => void | Promise<void>;
  /** what the tile shows */
  tile?: DeviceTile;
}

export interface DeviceTile {
  /** the line under the name while the device is online, already translated */
  statusText?: (device: DeviceRecord) => string;
  /** true when the tile is drawn as switched on */
  isOn?: (device: DeviceRecord) => boolean;
  /** fields of the record, beyond the common ones, whose change redraws the tile */
  fields?: readonly string[];
}

const familyByKind = new Map<string, DeviceFamily>();

export function installFamilies(families: readonly DeviceFamily[]) {
  for (const family of families) for (const kind of family.kinds) familyByKind.set(kind, family);
}

export const familyOf = (kind: string | undefined): DeviceFamily | undefined =>
  kind === undefined ? undefined : familyByKind.get(kind);
