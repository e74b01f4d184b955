import type { Id, Numeric } from '../app/records';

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
