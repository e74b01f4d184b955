import { STAIR_SENSOR_LINKED_OFFLINE_TYPE } from '../../app/constants/links';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import type { LinkedSensorEntry } from '../records';

/** When a channel listens to its sensors, in minutes after midnight. Twice 0 is the whole day. */
export interface Hours {
  start: number;
  end: number;
}
/** How a channel treats its sensors. */
export interface Rules extends Hours {
  /** seconds after the last motion */
  delay: Numeric;
}

declare module '../../app/records' {
  interface DeviceRecord {
    timeLinkMotionSensorStart?: number;
    timeLinkMotionSensorEnd?: number;
  }
}

/** The words in which a channel is told of its sensors: gateways, doors and switches on Wi-Fi have their own. */
export interface SensorRoad {
  /** Which sensors drive it? */
  questionForSensors: () => string;
  /** Can the hours be limited? */
  hasHours: boolean;
  askForHours: () => void;
  linkStairSensor: (sensor: DeviceRecord) => string;
  /** Smoke turns the channel on or off. Behind a gateway the gateway's automations do that. */
  linkSmokeSensor?: (mac: string, isOn: boolean) => string;
  unlink: (sensor: LinkedSensorEntry) => string;
  /** Lets the channel listen to its sensors, or to none of them. */
  setActive: (sort: Pick<LinkedSensorEntry, 't'>, isOn: boolean) => string;
  setDelay: (delay: Numeric) => string;
  /** The old hours end before new ones begin. */
  setHours: (hours: Hours) => string[];
  /**
   * For those that are told all rules at once, and which stair sensors leave: whoever changes one of them has to know
   * the others.
   */
  setRules?: (rules: Rules, leaving?: string[]) => string;
}

export const isStairSensor = ({ t }: Pick<LinkedSensorEntry, 't'>) =>
  equalVal(t, STAIR_SENSOR_LINKED_OFFLINE_TYPE);
