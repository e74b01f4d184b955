import type { RouteTaking } from '../app/navigation/routes';
import type { DeviceRecord } from '../app/records';

/** The route of a screen that takes nothing but a device. */
export type DeviceScreen = RouteTaking<{ device: DeviceRecord }>;

/** The route of a screen with the timers of a device. */
export type TimersScreen = RouteTaking<{ DEVICE: DeviceRecord }>;
