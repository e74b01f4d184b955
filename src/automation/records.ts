import type { DeviceRecord, Id, Numeric } from '../app/records';
import type { Chosen } from '../device/orders';

/** A step as the server keeps it. */
export interface CollectionAction {
  id?: Id;
  /** "1" for what is no device: a pause, a scene, a notice */
  device_id: Id;
  /** tells a pause, a scene within the scene and joined commands from the command of a device */
  type?: Numeric;
  action: Numeric;
  /** what it does, in words; scenes call it `action_name` */
  name?: string;
  action_name?: string;
  delay_time?: Numeric;
  /** scenes name their devices here */
  device?: { id: Id } | null;
}

/** What has to be the case, as the server keeps it. */
export interface CollectionCondition {
  id?: Id;
  /** "1" for a time */
  device_id: Id;
  key_cdt: string;
  compare: string;
  value?: Numeric;
}

/** A scene, which runs when it is pressed, or an automation, which has a `type`. */
export interface CollectionRecord {
  id: Id;
  name: string;
  /** number of its icon */
  icon?: Numeric;
  color?: string;
  version?: Numeric;
  type?: Numeric;
  /** 0 while an automation rests */
  active?: Numeric;
  actions?: CollectionAction[];
  condition?: CollectionCondition[];
  /** of what a gateway keeps */
  gatewayId?: Id;
  /** what the gateway has told of it when it was opened */
  told?: string;
  [field: string]: unknown;
}

/** What runs by itself has a type. */
export const isScene = ({ type }: Pick<CollectionRecord, 'type'>) =>
  type === undefined || type === null || type === '';

/** What an editor works with. The devices are copies: what is chosen for them is nobody else's. */
export type Step = DeviceStep | DelayStep | SceneStep;

interface Listed {
  /** tells it from the others of its list, wherever it is moved to */
  key: string;
}
export interface DeviceStep extends Listed {
  device: DeviceRecord;
  /** what it does (`DeviceScenes.actions`); none while that is still to be chosen */
  select?: Chosen;
  /** The stored command, where this app does not know it: it stays while nobody chooses another one. */
  unread?: { command: string; name: string };
  /** of the stored step */
  id_action?: Id;
}
interface DelayStep extends Listed {
  seconds: number;
  /** of the stored step */
  id_action?: Id;
}
/** Runs a scene of the house. */
interface SceneStep extends Listed {
  scene: Pick<CollectionRecord, 'id' | 'name'>;
}

/** What an automation waits for. */
export type Condition = DeviceCondition | WindowCondition | TimeCondition;

export interface DeviceCondition extends Listed {
  device: DeviceRecord;
  /** its state (`DeviceScenes.conditions`) */
  select?: Chosen;
  /** Stays as it is while nobody chooses a state, where this app does not know it. */
  stored?: CollectionCondition[];
}
/** Only between these times of the day, "18:30". */
interface WindowCondition extends Listed {
  window: { start: string; end: string };
  stored?: CollectionCondition[];
}
/** At a time of some days of the week. */
export interface TimeCondition extends Listed {
  time: string;
  days: number[];
  stored?: CollectionCondition[];
}

let entries = 0;
/** A key that no entry of a list has had. */
export const newKey = () => `entry ${++entries}`;
