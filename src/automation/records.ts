import type { Id, Numeric } from '../app/records';

/** A step of a scene. */
export interface CollectionAction {
  device_id: Id;
  /** tells a pause and a scene within the scene from a device's command */
  type?: Numeric;
  action: Numeric;
  action_name?: string;
  device?: { id: Id } | null;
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
  actions?: CollectionAction[];
  [field: string]: unknown;
}
