import type { Load } from '../app/load';
import type { DeviceRecord } from '../app/records';
import type { Frame, InfoSectionProps } from './family';

declare module '../app/records' {
  interface DeviceRecord {
    /** firmware of the Bluetooth part */
    verBLE?: Numeric;
    /** firmware of a gate motor's circuit */
    stm_ver?: Numeric;
  }
}

/** What follows from the firmware versions that a device reports. The firmware feature plugs it in. */
export interface FirmwareReader {
  /**
   * Merges a version report into the record and rates it against the published firmware. An update is over when the
   * device reports its new build here.
   */
  updateDeviceVersionFromMqtt: (device: DeviceRecord, report: Frame, caller?: string) => void;
  /** The same with what the server keeps about the record. */
  updateDeviceVersionFromServer: (device: DeviceRecord) => void;
  /** The device says that its update is over, or that it has failed. */
  updateComplete: (device: DeviceRecord, hasFailed?: boolean) => void;
  /** The device says how far its update is, in percent. */
  updateProgress: (device: DeviceRecord, percent: number) => void;
  /** The rows of a device's page that show its versions and update them. */
  rows: Load<InfoSectionProps>;
}

let reader: FirmwareReader | undefined;

export function installFirmwareReader(added: FirmwareReader) {
  reader = added;
}

export const firmwareReader = (): FirmwareReader | undefined => reader;
