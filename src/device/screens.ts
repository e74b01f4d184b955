import type { RouteTaking } from '../app/navigation/routes';
import type { Id } from '../app/records';

/** The route of a screen that takes nothing but a device. */
export type DeviceScreen = RouteTaking<{ deviceId: Id }>;

/** The route of a screen with the timers of a device. */
export type TimersScreen = RouteTaking<{ deviceId: Id; setAlarmCount?: (count: number) => void }>;
