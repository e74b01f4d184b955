import type { RouteWithParams } from '../../app/navigation/routes';

/** Route of a screen whose only parameter is a device. */
export type DeviceScreen = RouteWithParams<{ deviceId: string }>;
