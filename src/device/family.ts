import type { ComponentType } from 'react';
import type { SvgDrawing } from '../app/drawing';
import type { Load } from '../app/load';
import type { DeviceRecord, Id, Numeric, UserRecord } from '../app/records';
import type { TextKey } from '../app/texts/translate';
import type { BleRemote } from './bleRemotes';
import { installKinds, type KindRow } from './kinds';
import type { Knowers } from './knowing';
import type { Registration } from './registrars';
import type { DeviceScenes } from './scenes';
import type { DeviceScreen } from './screens';
import type { DeviceAction, DeviceSetting } from './settings';
import type { DeviceTimers } from './timers';
import type { DeviceTrial } from './trial';

/** A decrypted command or reply: the kind is the key of its code. */
export type Frame = Record<string, unknown>;

/** One message of a device. */
export interface DeviceReply {
  /** the record that the message concerns; for a gateway's own messages the gateway */
  device: DeviceRecord;
  /** all records that listen on the message's topic: the channels of the device, or a gateway's children */
  devices: DeviceRecord[];
  frame: Frame;
  road: 'mqtt' | 'tcp' | 'ble' | 'wifi';
  topic: string;
  /** true for an old report that the server has kept: it proves nothing about this moment */
  isStored?: boolean;
}

/** Doors and gates can be told to open, stop or close without opening their screen. */
export type ControlMode = 'mode1' | 'mode2' | 'mode3' | false;

/** All that differs from one family of device kinds to another, as data where it can be. */
interface FamilyMembers {
  /**
   * Brings what the device reports into its records. Without it the common information
   * report (codes 100 and 105) is still taken.
   */
  onReply: (reply: DeviceReply) => void;
  /** fields of its own that the common information report brings; they are taken as they come */
  reportFields: (device: DeviceRecord) => readonly (keyof DeviceRecord)[];
  /** Asks the device for its state; without it the common information request (code 105) is sent. */
  askState: (device: DeviceRecord) => void;
  /** Asks the server for the states of many devices at once; it takes the place of `askState`. */
  askStates: (devices: DeviceRecord[]) => void;
  /** Who knows a field best after a while; the device itself, where nothing is said. */
  knows: Knowers;
  /** Completes a record that has just come from the server, before it is shown. */
  onLoad: (device: DeviceRecord) => void;

  /** Route of the screen that a tap opens; none when a tap commands the device itself. */
  screen: (device: DeviceRecord) => DeviceScreen | undefined;
  /**
   * Commands the device: a tap, or a button with a mode. The person's right has been checked. A family that asks
   * him something first promises false when it has told the device nothing; false at once says that no road leads
   * there.
   */
  control: (device: DeviceRecord, mode: ControlMode) => unknown;

  /** Switches it on or off together with others, where it does not obey the command of a switch. */
  turn: (device: DeviceRecord, isOn: boolean) => void;

  /** what the device's information page shows beyond what all devices have in common */
  info: DeviceInfoPage;

  removal: DeviceRemoval;

  sharing: DeviceSharing;

  bluetooth: BluetoothHabits;

  /** what timers can do with it, where that differs by record; undefined for none */
  timers: DeviceTimers | ((device: DeviceRecord) => DeviceTimers | undefined);

  /** what scenes and automations do with it and react to, where that differs by record; undefined for none */
  scenes: DeviceScenes | ((device: DeviceRecord) => DeviceScenes | undefined);

  /** what the tile shows */
  tile: DeviceTile;

  /** lets the person choose which others a new device joins, as a lamp its network */
  placement: Load<PlacementProps>;

  /** remotes that it learns by itself, as doors and gates do */
  remotes: DeviceRemotes;

  /** how its chips get new firmware, where that takes more than the common command */
  firmware: DeviceFirmware;
  /** The house knows it, and it was set up again: gives it back what it keeps itself. */
  recover: (device: DeviceRecord) => void;

  /** asks which Wi-Fi networks it sees; they come as `listWifiNear` */
  askNetworks: (device: DeviceRecord) => boolean;
  /** Turns on or off what gives no answer, as an old television does. `onHeard` tells that its hub has heard it. */
  turnBlindly: (device: DeviceRecord, isOn: boolean, onHeard: () => void) => BlindResult;
  /** links with the buttons of switches */
  links: DeviceLinks;
  /** what staff do with it on the test bench */
  trial: DeviceTrial;

  /** what a camera sees now, for the screens of the doors, gates and rooms that it watches */
  liveView: Load<LiveViewProps>;
}

/** How a device is told about the remotes that command it. */
export interface DeviceRemotes {
  /** Lets it tell those that it knows. Fails with a text for the person when it stays silent. */
  ask: (device: DeviceRecord) => Promise<unknown>;
  /** lets it forget one that talks over radio */
  removeRadio: (device: DeviceRecord, serial: Numeric) => void;
  /** the same over Bluetooth, where it takes such */
  removeBluetooth?: (device: DeviceRecord, remote: BleRemote) => void;
  /** the button that adds one, with all that it opens */
  add: Load<{ device: DeviceRecord }>;
}

/** What tells a device to fetch new firmware: the device itself is told, or who looks after it. */
export interface FirmwareOrder {
  to: DeviceRecord;
  command: string;
}

/** `main` is the chip on the network, `second` the one beside it, `linked` those of the devices it looks after. */
export type FirmwarePart = 'main' | 'second' | 'linked';

export interface DeviceFirmware {
  /** Who has to be told what, by part; others take the common command. Undefined when nobody can be told now. */
  orders?: {
    [part in FirmwarePart]?: (device: DeviceRecord, url: string) => FirmwareOrder | undefined;
  };
  /** The phone writes that of its second chip, by the protocol of the chip's loader. */
  byPhone?: {
    /** asks the device to let the chip wait for that; it agrees with `val` 1 */
    ask: (device: DeviceRecord) => string;
    /** the name that the chip then advertises */
    name: string;
  };
  /** asks for what the usual reports leave out of its firmware */
  askMore?: (device: DeviceRecord) => void;
}

/** `sent`: its hub has still to answer; `told`: the person has heard already why not. */
export type BlindResult = 'sent' | 'notSent' | 'told' | 'unable';

interface DeviceLinks {
  /** Both sides keep the link themselves: tells them. False when one of them has refused. */
  make?: (device: DeviceRecord, channel: DeviceRecord) => Promise<boolean>;
  /** The server has just taken a link with it. */
  afterwards?: (device: DeviceRecord) => Promise<void>;
}

interface Named {
  name: string;
  kinds: readonly KindRow[];
}

/**
 * A family, as its own folder defines it. Each member is given, or is `'none'`: then what all devices have in common
 * holds. So the compiler names what was forgotten.
 */
export type DeviceFamily = Named & {
  [Member in keyof FamilyMembers]: FamilyMembers[Member] | 'none';
};

/** Members of which a family has none of its own. */
export const none = <Member extends keyof FamilyMembers>(...members: readonly Member[]) =>
  Object.fromEntries(members.map((member) => [member, 'none'])) as Record<Member, 'none'>;

/** A family, as others ask it. Code outside its folder never lists kinds itself. */
export type KnownFamily = Named & Partial<FamilyMembers>;

export interface PlacementProps {
  onChoose: (placeOf: PlaceOf) => void;
}

/** The place among the chosen ones that a new device of this kind gets. */
export type PlaceOf = (kind: string) => DevicePlace;

/** The place of a new device among others. It is told the first three, beside its Wi-Fi. */
export interface DevicePlace {
  netkey: string;
  uuid?: Numeric;
  index: number;
  /** in which the others are, as far as it is known */
  wifi?: { ssid: string; pass: string };
  /** how the device comes into the house, once it is in this Wi-Fi */
  registrationIn: (ssid: string) => Registration;
}

export interface LiveViewProps {
  /** as `camera_info` of the door, gate or room names it */
  camera: LinkedCamera;
  /** points */
  height: number;
}

declare module '../app/records' {
  interface DeviceRecord {
    /** the camera that watches a door or a gate */
    camera_info?: LinkedCamera | null;
  }
}

export interface LinkedCamera {
  id: Id;
  /** its kind; older entries have none */
  type?: string;
  uuid?: string;
  password?: string;
}

/** The information page of a device: its family's sections stand between the common rows and the common end. */
export interface DeviceInfoPage {
  /** From above, each in a card: rows, most of them settings as data, or a component that draws them all. */
  sections?: (device: DeviceRecord, page: InfoPageOptions) => InfoSection[];
  /** What is known of the device has a page of its own, `KEY_NAME_DETAIL_DOOR_INFO`. */
  isGeneralApart?: boolean;
  /** false when nobody needs to be told that the device has gone offline */
  canNotifyOffline?: boolean;
  /** false for what is shared with something else only: a lamp with its network */
  canShare?: (device: DeviceRecord) => boolean;
  /** Route of the screen with its timers; none without. Left out: whatever is switched has the common ones. */
  timers?: (device: DeviceRecord, page: InfoPageOptions) => DeviceScreen | undefined;
  /** a button that links the device with the phone over Bluetooth */
  hasBluetoothButton?: boolean;
  /** what its linked camera sees stands above all else */
  showsCamera?: (device: DeviceRecord) => boolean;
}

export type InfoSection = Load<InfoSectionProps> | readonly SettingRow[];
/** A setting or an action as data, or a component that draws a row of its own. */
export type SettingRow = DeviceSetting | DeviceAction | ComponentType<InfoSectionProps>;

export interface InfoPageOptions {
  /** the page stands for all LEDs of a driver, not for one of them */
  isAllLed: boolean;
}

export interface InfoSectionProps {
  /** the live record: the section is drawn again whenever it changes */
  device: DeviceRecord;
  /** grows when the person pulls the page down; load again when it does */
  refreshes: number;
}

/** What a family does in its own way on a Bluetooth link. How it is reached follows from its kind. */
export interface BluetoothHabits {
  /** Lets the device be found, before the phone looks for it. */
  wake?: (device: DeviceRecord) => void;
  /** The link is open: what there is to tell or to ask at once, beyond the state. */
  onLink?: (device: DeviceRecord) => void;
  /** Hears the start of a session at once; to others it is sent twice. */
  hearsAtOnce?: boolean;
  /** codes of the parts in which it sends its information report (105) over Bluetooth */
  reportParts?: readonly number[];
}

/** What removing a device takes beyond the maker's server. */
export interface DeviceRemoval {
  /**
   * Takes the device out of other clouds and resets it there, before the server forgets it. When that
   * fails for its owner, he is asked with this text whether to remove the device all the same; for somebody
   * who no longer has a share it is tried again.
   */
  release?: (device: DeviceRecord, options: ReleaseOptions) => Promise<void>;
  question?: TextKey;
  /** Tells the device to forget its user, in place of the common command (code 123). */
  reset?: (device: DeviceRecord) => void;
  /** Sorts out what belonged to the device, once the server has forgotten it. */
  afterwards?: (device: DeviceRecord) => void;
}

/** What a share takes where the device also lives in another cloud, once the maker's server has agreed. */
export interface DeviceSharing {
  /** Lets the person use it there too. When that fails, the share is taken back. */
  grant?: (device: DeviceRecord, person: UserRecord) => Promise<void>;
  /**
   * The share has ended: takes back all that the person was given, and nothing from `others`, who still use the
   * device. Fails as long as he may still have something; it is tried again then.
   */
  withdraw?: (
    device: DeviceRecord,
    personId: Id,
    others: () => Promise<UserRecord[]>,
  ) => Promise<void>;
  /** The ids of those who were given access there, as far as the record tells. */
  given?: (device: DeviceRecord) => Id[];
  /** The user has accepted a device that somebody shares with him. */
  accept?: (device: DeviceRecord) => Promise<void>;
  /**
   * What `release` needs of the device's settings once the share has ended. The phone keeps it even when the user has
   * signed out, so it holds no secret.
   */
  toLeave?: (device: DeviceRecord) => DeviceRecord['data_extra'];
  /**
   * What others share with the user, as his account there has it: he may have accepted it on another phone. Asked
   * once in each session.
   */
  held?: () => Promise<Pick<DeviceRecord, 'root_id' | 'root_type'>[]>;
}

interface ReleaseOptions {
  /** the owner removes it for everybody; otherwise somebody gives his share back */
  isOwner: boolean;
  /** false when the device stays in the camera vendor's cloud */
  isCameraCloud: boolean;
}

/**
 * What a tile shows of a device, beside what all tiles have in common: picture, name, connection, battery
 * and the values `temp`, `humi` and `percent`.
 */
export interface DeviceTile {
  /** the line under the name while the device is online, already translated; without it on, off or online */
  statusText?: (device: DeviceRecord) => string | undefined;
  /** what has to be done before the device is of use; it takes the place of the state */
  notice?: (device: DeviceRecord) => string | undefined;
  /** true when the tile is drawn as switched on */
  isOn?: (device: DeviceRecord) => boolean;
  /** true while it warns of danger, which shows even when the device has gone offline since */
  isAlarm?: (device: DeviceRecord) => boolean;
  /** True while buttons in place of the state open, stop and close it: they call `control` with a mode. */
  canMove?: (device: DeviceRecord) => boolean;
  /** in the lower right corner */
  corner?: (device: DeviceRecord) => TileCorner | undefined;
  /** down its right edge */
  marks?: (device: DeviceRecord) => TileMark[];
  /** fields of the record, beyond the common ones, whose change redraws the tile */
  fields?: readonly string[];
  /** the screen that a tap opens, where the tile does not command what `control` commands */
  opens?: DeviceScreen;
  /** What a long press does, where it does not open the information page: a screen, what a tap does, or nothing. */
  hold?: DeviceScreen | 'asTap' | 'nothing';
  /** its own screen asks before it is switched, in place of the tile */
  asksOnScreen?: boolean;
}

/** A switch in one of its positions, or a small picture. */
export type TileCorner =
  | {
      isOn: boolean;
      /** Left out when a tap on the tile does the same: the whole tile then is the switch. */
      onPress?: () => void;
    }
  | TileMark;

/** A value with its unit, a name of the icon font or a drawing. */
export interface TileMark {
  text?: string;
  icon?: string;
  drawing?: SvgDrawing;
  /** what a screen reader says of a picture */
  label?: string;
  tone?: 'accent' | 'quiet' | 'warning' | 'alarm';
}

const familyByKind = new Map<string, KnownFamily>();

export function installFamilies(families: readonly DeviceFamily[]) {
  for (const family of families) {
    const given = Object.entries(family).filter(([, member]) => member !== 'none');
    const known = Object.fromEntries(given) as unknown as KnownFamily;
    installKinds(family.kinds);
    for (const { kind } of family.kinds) familyByKind.set(kind, known);
  }
}

export const familyOf = (kind: string | undefined): KnownFamily | undefined =>
  kind === undefined ? undefined : familyByKind.get(kind);

export const allFamilies = (): KnownFamily[] => [...new Set(familyByKind.values())];

/** What the tile of a device shows, beside what all tiles have in common. */
export const tileOf = ({ root_type }: Pick<DeviceRecord, 'root_type'>): DeviceTile =>
  familyOf(root_type)?.tile ?? {};
