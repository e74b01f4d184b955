import type { Drawing } from '../app/drawings/drawing';
import type { DeviceRecord } from '../app/records';
import type { TextKey } from '../app/texts/translate';
import type { DeviceScreen } from './screens';

/**
 * A kind of device: what the app knows of it before it has said a word. Its family lists its kinds in its own folder;
 * all others ask here, and list none. What is left out is not so.
 */
export interface KindRow {
  /** `root_type` of its records. It stands in the ids of its devices, and is the key of their frames. */
  kind: string;
  /** What it is, in the words of a shop. The text may name `num`, its channels, `type`, its radio, and its `line`. */
  name: TextKey;
  picture: Drawing;
  /** Its channels show the icons that people choose; the picture stands for the device itself. */
  hasChosenIcons?: boolean;
  /** What a new one is called at first; `number` counts the devices of the house. */
  newName?: TextKey;
  /** as what it can be added by hand */
  adding?: readonly Adding[];

  /** Where others than its family treat it in a way of its own. */
  sort?: Sort;
  /** The member of its frames that holds their code, where that is not its kind: that of who speaks for it. */
  frameKey?: string;
  /** Fans send for it too: then the member is theirs. */
  isSentByFans?: boolean;
  /** It speaks for the devices that it looks after: what is said on their topic concerns it. */
  isSpokesman?: boolean;
  /** how it reaches the cloud, where others ask for that */
  road?: 'wifi' | 'gateway' | 'sim';

  /** It is settled like a switch, and goes on and off with all of its room. */
  isSwitch?: boolean;
  /** its tile is that of a switch */
  looksLikeSwitch?: boolean;
  /** behind a gateway: speaks its newer words from the first firmware on */
  isOfNewMesh?: boolean;
  /** Which of its states gateways can wait for (`constants/gatewayScenes.ts`); that of its channel when left out. */
  gatewayStates?: readonly string[];
  /** A new one behind a gateway advertises under a name with one of these words. */
  advertises?: readonly MeshName[];
  /** What a new one behind a gateway is whose name tells no more. */
  isUsualMesh?: boolean;
  /** a tap on its icon switches it */
  canTurn?: boolean;
  /** can be commanded from the car; of some only their relay, which is a record of its own */
  isInCar?: boolean | 'relay';
  /** The first firmware with which its buttons can be locked and its channels go back by themselves; 0 for all. */
  pressesFrom?: number | undefined;
  /** its buttons can be locked, and its channels stay as they are switched */
  isLockable?: boolean;
  /** its channels go back by themselves, and its buttons cannot be locked */
  goesBack?: boolean;
  /** one frame can switch several of its channels, and names them all */
  takesAllAtOnce?: boolean;
  /** how many keys a scene button or a remote has */
  keys?: number;
  /** devices with a SIM card: what they do in ways of their own */
  sim?: SimHabits;
  /** Sleeps between its reports: the server tells the last one, and keeps what is sent to it. */
  sleeps?: boolean;
  /** keeps timers in a clock of its own */
  hasClock?: boolean;
  /** warns of danger */
  warns?: boolean;
  /** Forgets its user by itself when it is removed, or cannot be told to. */
  needsNoReset?: boolean;
  /** only its owner may set it up again */
  isOwnersAlone?: boolean;
  /** Can be set up without a gateway; `data_extra.noHS` tells that it was. */
  worksAlone?: boolean;

  /** as hubs know radio devices */
  radio?: RadioSort;

  /** doors and gates: how much of their state the newer report (code 105) holds */
  report?: 'part' | 'whole';
  /** doors: has no Bluetooth */
  isWifiOnly?: boolean;
  /** doors: `ver` is the build of its main chip, also where it tells who it is over Bluetooth */
  tellsMainBuild?: boolean;
  /** doors: tells its address in the home network */
  tellsIp?: boolean;
  /** doors: the first firmware with which somebody outside can open them in an emergency; 0 for all */
  opensInEmergencyFrom?: number;
  /** doors: the first firmware with which they stop or open while they close */
  turnsBackFrom?: number;

  /** found over Bluetooth by the root id in its name; others by their address */
  isFoundById?: boolean;
  /** announces itself in the local network */
  isAnnounced?: boolean;

  /** Where its notices are understood, if not among its facts. */
  notices?: NoticePlace;
  /** Its screen. A person can put a pattern before it. */
  guarded?: DeviceScreen;
  /** doors, gates and locks: how they tell the address by which Bluetooth finds them */
  tellsAddressIn?: 'text' | 'bytes';

  links?: KindLinks;
  firmware?: KindFirmware;
  /** The radio chip of a hub: its makers test it alone, too. */
  radioChip?: string;
  /** its makers check it on the test bench, beside calibrating it */
  isChecked?: boolean;
  /** It stands in their list of switches, though it is none. */
  isTested?: boolean;
  /** In their list, its place among the kinds that can be picked out. */
  trialPlace?: number;
}

interface SimHabits {
  /** the server keeps the commands of its timers sealed */
  isSealed?: boolean;
  /** takes two commands in one message, and would lose the second of two */
  takesMerged?: boolean;
  /** cannot ask for the money that is left */
  hasNoBalance?: boolean;
}

interface MeshName {
  word: RegExp;
  /** what it is called then, if not by that name */
  as?: string;
}

interface RadioSort {
  id: number;
  name: TextKey;
  /** the hub sounds for it, and lets people choose how */
  sounds?: boolean;
  /** what makes it call a hub, if that is no press */
  hint?: TextKey;
}

interface NoticePlace {
  screen: DeviceScreen;
  /** a screen behind it, from which one goes back to it */
  behind?: DeviceScreen;
}

/** An entry in the list of all that can be added by hand. */
export interface Adding {
  group: 'switches' | 'hubs' | 'radio' | 'sensors' | 'cameras' | 'leds';
  /** in its group, from above */
  place: number;
  /** a text, or a name that is the same in every language */
  name: TextKey | { is: string };
  /** of `constants/setup.ts`, the usual one first */
  ways: readonly string[];
}

/** What it can be linked with, without the cloud. Numbers are the first firmware that can do it. */
interface KindLinks {
  /** follows another switch */
  switches?: boolean;
  /** two meters, which share its load */
  meters?: boolean;
  /** LED networks */
  lamps?: boolean;
  /** works on without network */
  offline?: boolean;
  /** stair sensors, which the app notes in `data_extra.listPv41Linked` */
  stairSensors?: boolean;
  /** sensors that it finds near it */
  nearSensors?: number;
  /** smoke and door sensors that have no gateway */
  openSensors?: number;
  /** Wi-Fi door sensors that wake it in place of the cloud */
  doorAlarms?: number;
  sceneButtons?: number;
  radars?: number;
  /** tells of its sensors and of the switches that it works with, whatever `data_extra.type_list` says */
  listsAll?: boolean;
  /** gates: a switch can move it */
  isMoved?: boolean;
  /** it hangs on a wall and moves gates */
  gates?: boolean;
  /** the type under which its link with a switch is kept, where that is not the one of its sort */
  keptAs?: string;
}

interface KindFirmware {
  /** It gets new firmware from elsewhere: the app neither names nor offers any. */
  isApart?: boolean;
  /** the name under which it is published, if not that of the kind */
  image?: string;
  /** The name under which it may be published instead. */
  otherImage?: string;
  /** the image of a second chip: for Bluetooth, or for the motor of a gate */
  second?: string;
  /** That of newer boards. These fetch it by themselves, the older ones do not. */
  newSecond?: string;
  /** the image of those that it looks after */
  linked?: string;
  /** The phone writes it, however old the device is. */
  isByPhone?: boolean;
  /** the name that its chip advertises while it waits for firmware, if not that of the device */
  waitsAs?: string;
  /** the first build that has to be told where to fetch a new one */
  takesAddressFrom?: number;
  /** Does its page name that chip? As it has an image, when left out. */
  showsSecond?: boolean;
  /** further chips that have one */
  others?: readonly string[];
  /** Its one chip runs on a battery, and tells its build as that of its Bluetooth. */
  isOnBattery?: boolean;
  /** the phone sends it, in the update mode of the Bluetooth chip */
  isViaDfu?: boolean;
  /** the phone sends it while the device works on */
  isOverBluetooth?: boolean;
  /** ms that an update usually takes for one percent */
  pace?: number;
}

/** Those that the app treats alike. A family that nobody else knows needs none. */
type Sort =
  | 'basicSwitch'
  | 'lampSocket'
  | 'shockSwitch'
  | 'inputModule'
  | 'clockSwitch'
  | 'simSwitch'
  | 'stairSwitch'
  | 'bathroomSwitch'
  | 'breaker'
  | 'meter'
  | 'lamp'
  | 'lampSwitch'
  | 'knob'
  | 'daliMaster'
  | 'stairLed'
  | 'fan'
  | 'ceilingFan'
  | 'infraredFan'
  | 'door'
  | 'gate'
  | 'wingGate'
  | 'blind'
  | 'lock'
  | 'lockHub'
  | 'platformLock'
  | 'cloudCamera'
  | 'streamCamera'
  | 'doorSensor'
  | 'motionSensor'
  | 'stairSensor'
  | 'climateSensor'
  | 'smokeSensor'
  | 'antiTheft'
  | 'radar'
  | 'bathroomHeater'
  | 'pump'
  | 'sceneButton'
  | 'radioHub'
  | 'radioSmokeSensor'
  | 'radioSceneButton'
  | 'radioDoorBell'
  | 'sosButton'
  | 'radioDevice'
  | 'radioRemote'
  | 'infraredHub'
  | 'remote'
  | 'gateway'
  | 'wifiGateway';

const rows = new Map<unknown, KindRow>();
let texts: readonly string[] | undefined;

export function installKinds(kinds: readonly KindRow[]) {
  for (const row of kinds) rows.set(row.kind, row);
  texts = undefined;
}

export const kindOf = (kind: string | null | undefined): KindRow | undefined => rows.get(kind);

export const allKinds = (): KindRow[] => [...rows.values()];

/**
 * The texts of all kinds, and of the chips in them. Root ids and the names that devices advertise hold that of theirs.
 */
export function kindTexts(): readonly string[] {
  texts ??= [
    ...new Set(
      allKinds().flatMap(({ kind, firmware: { second = [], others = [] } = {} }) =>
        [kind, second, others].flat(),
      ),
    ),
  ];
  return texts;
}

/** Can the device, with the firmware that it has, be linked with these? */
export function canLink(
  { root_type, version }: Pick<DeviceRecord, 'root_type' | 'version'>,
  what: keyof KindLinks,
): boolean {
  const since = kindOf(root_type)?.links?.[what];
  return typeof since === 'number' ? Number(version) >= since : !!since;
}

/** A question about kinds, which no unknown one answers with yes. */
export const asks =
  (test: (row: KindRow) => unknown) =>
  (kind: string | null | undefined): boolean => {
    const row = rows.get(kind);
    return row !== undefined && !!test(row);
  };

/** Is the kind of one of these sorts? */
export const isOf = (...sorts: readonly Sort[]) =>
  asks(({ sort }) => sort !== undefined && sorts.includes(sort));

/** Can report without a gateway. The first ones cannot. */
export const isLoneSmokeSensor = asks((row) => row.sort === 'smokeSensor' && row.worksAlone);
