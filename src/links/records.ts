import type { DeviceRecord, Id, Numeric } from '../app/records';

/** A physical device that takes part in links. */
export interface LinkDeviceGroup {
  /** its root id */
  name: string;
  /** its channels that can be linked */
  devices: DeviceRecord[];
  device_role: 1;
  /** place in the list */
  id: number;
  root_type: string;
  type_user?: Numeric;
  mac_bt?: string;
}

/** A sensor as the channel tells of it that follows it. */
export interface LinkedSensorEntry {
  id_mac: string;
  /** what it is, as `constants/links.ts` lists it */
  t?: Numeric;
  /** percent */
  bat?: Numeric;
  /** firmware */
  ver?: Numeric;
  /** odd when it turns the channel on, even when off */
  act1?: Numeric;
  /** on what: `ACTION_ON` smoke or an open door, `ACTION_OFF` their end */
  act2?: Numeric;
}

/** A linked sensor as its switch tells it. */
export interface LinkedSensorWords {
  id: string;
  index?: Numeric;
  act1?: Numeric;
  act2?: Numeric;
  t?: Numeric;
  v?: Numeric;
  b?: Numeric;
  bat?: Numeric;
  u?: Numeric;
}

/** One sensor that drives one channel. */
export interface SensorLink extends Omit<LinkedSensorEntry, 'id_mac'> {
  /** the channel's id and the sensor's address */
  id: string;
  root_type: string;
  name: string;
  index_in_root: Numeric;
  sensor_mac: string;
  device: DeviceRecord;
  /** the gateway that has told it */
  gateway?: DeviceRecord | null;
  /** seconds after which the channel goes off again */
  delay?: Numeric;
  /** whether the channel listens to its sensors */
  en?: Numeric;
}

/** All sensors of one sort that drive a channel. */
export interface SensorLinkGroup
  extends Pick<SensorLink, 'id' | 'name' | 'device' | 'gateway' | 'delay' | 'en' | 't'> {
  sensor_macs: LinkedSensorEntry[];
  /** Older gateway switches tell only how many there are. */
  num_links?: number;
}

/** Two switches that follow each other. */
export interface SwitchLink {
  /** the same, whichever of the two tells it */
  id: string;
  /** under which `device1` keeps it */
  id1: Id;
  device1: DeviceRecord;
  /** none when the other one is not in the house */
  device2?: DeviceRecord;
  /** Bluetooth address of the other one */
  mac2: string;
}

/** What a scene button does with a device, by the value of its key. */
export type ButtonActions = Record<string, Numeric | null>;
/** By the root id of the button, or by its address when it is behind the device's gateway. */
export type ZelLinks = Record<string, ButtonActions | null>;

/** An automation of the server that a press starts: it runs scenes. */
export interface ButtonCollection {
  id: Id;
  /** the button's record, and the value of the key */
  device_id: Id;
  button: Numeric;
  actions?: { name?: string; action?: Numeric }[];
}

declare module '../app/records' {
  interface DeviceDataExtra {
    /** scene buttons that drive this channel */
    zelLinks?: ZelLinks | unknown[];
    /** root ids of the scene buttons for which this switch passes on what they say */
    zelLinksOnline?: string | string[];
    /** root ids of the stair sensors that drive this channel */
    listPv41Linked?: string[];
  }
}
