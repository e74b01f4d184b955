import type { Id, Numeric } from '../app/records';
import type { LEARN_POWER_OFF, LEARN_POWER_ON, LEARN_TEMP } from './learnedAir';

/** How an air-conditioner is set. Only those with a swing have one. */
export interface AcState {
  /** `POWER_ON` or `POWER_OFF` */
  power: number;
  /** °C */
  temp: number;
  /** these are codes of `AcOption`s */
  mode: number;
  fan: number;
  swingv?: number;
  swingh?: number;
}

/** A mode, a fan speed or a direction; the name says which one, the code is what the hub is told. */
export interface AcOption {
  code: Numeric;
  name: string;
}

/** What can be chosen, by the member of the state that it sets. */
export type AcChoice = 'mode' | 'fan' | 'swingv' | 'swingh';

/** What an air-conditioner can be set to. */
export interface AcAbilities extends Partial<Record<AcChoice, AcOption[]>> {
  mode: AcOption[];
  fan: AcOption[];
  tempMin: number;
  tempMax: number;
}

/** A sort of air-conditioner that the hub knows the codes of. */
export interface AcBrandEntry {
  id: Id;
  /** the number by which hubs know it */
  brand: Numeric;
  name: string;
  remote_id: Id;
  mode: AcOption[];
  fan: AcOption[];
  swingv?: AcOption[];
  swingh?: AcOption[];
  temp_min: Numeric;
  temp_max: Numeric;
}

export interface TvBrandEntry {
  id: Id;
  name: string;
}

/** A key of a remote, as it is used and taught. */
export interface RemoteButton {
  /** what somebody has called it; empty for its own face */
  key_name: string;
  /** Empty until it has learned something. */
  key_value: string;
  /** number of an icon of the server */
  image?: Id;
  color?: string;
  /** leaves its place empty */
  hide?: boolean;
}

/** The keys of a remote, by their places on it. */
export type RemoteButtonMap = Record<string, RemoteButton>;

/** One code of an air-conditioner that was learned from its old remote. */
export interface AcLearnedButton {
  /** places in `DATA_MODE` and `DATA_FAN` */
  mode: number;
  fan: number;
  /** °C */
  temp: number;
  cmd: string;
  key_learn: typeof LEARN_TEMP | typeof LEARN_POWER_ON | typeof LEARN_POWER_OFF;
  /** of the key that keeps it on the server */
  id?: Id;
}
