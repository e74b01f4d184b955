import type { RouteTaking } from '../app/navigation/routes';
import type { Id } from '../app/records';

/** The route of a screen that takes nothing but a device. */
export type DeviceScreen = RouteTaking<{ deviceId: Id }>;
