/** For how long a credential holds: what locks and server call `type` and `unlock_type`. */
export const LIFETIME_PERMANENT_RIVOLOCK = 1;
export const LIFETIME_CYCLIC_RIVOLOCK = 2;
export const LIFETIME_INTERVAL_RIVOLOCK = 3;
/** a code that opens once */
export const LIFETIME_ONCE_RANDOM_PSW = 4;
/** a cyclic code that the lock cloud makes */
export const LIFETIME_CYCLIC_RANDOM_PSW = 5;

export type Lifetime =
  | typeof LIFETIME_PERMANENT_RIVOLOCK
  | typeof LIFETIME_CYCLIC_RIVOLOCK
  | typeof LIFETIME_INTERVAL_RIVOLOCK
  | typeof LIFETIME_ONCE_RANDOM_PSW
  | typeof LIFETIME_CYCLIC_RANDOM_PSW;
