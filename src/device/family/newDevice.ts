import type { DeviceRecord } from '../../app/records';

/** A newly set up device, the topics that were sent to it, and its house. */
export interface NewDevice {
  rootId: string;
  topicSub: string;
  topicPub: string;
  /** The house in which the setup began. While the device is being saved, the user may open another one. */
  houseId: string;
}

/**
 * Registers a new device, or updates a known one, and returns the records that the user still has to name. A failed
 * registration is retried, even after an app restart, so `notes` must contain all data that it needs.
 */
export type Registrar = (device: NewDevice, notes: never) => Promise<DeviceRecord[]>;

/** The registrar for a device and the data that it needs besides the topics. Stored until the device is registered. */
export interface Registration {
  /** Key of the registrar in a feature's manifest (`registrars`). */
  by: string;
  notes: object;
}
