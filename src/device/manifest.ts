import type { AppManifest } from '../app/manifest';
import type { Bench, BenchShelf } from './bench';
import type { DeviceFamily } from './family';
import type { FirmwareReader } from './firmware';
import type { HouseSource } from './houseSource';
import type { GatewayReplies, JoiningReplies } from './lan/replies';
import type { TopicReader } from './mqtt/topics';
import type { Registrar } from './registrars';
import type { DeviceReplies } from './replies';
import type { Roads } from './roads';

/** The ways in which a feature extends what the app does with devices, beside those of the shell. */
export interface DeviceManifest extends AppManifest {
  families?: DeviceFamily[];
  /** ways to a device beside the broker and the gateway */
  roads?: Roads;
  /** reads what devices of several families say alike, by code; their families see every word without it */
  deviceReplies?: DeviceReplies;
  /** reads what gateways answer, by code; the families of their devices see every word without it */
  gatewayReplies?: GatewayReplies;
  /** takes devices into the house that join it through a gateway, or over Bluetooth */
  joiningReplies?: JoiningReplies;
  /** finds devices that are heard though they stand in no room of this house */
  bench?: Bench;
  /** keeps the lists of devices that staff test, by name */
  benchShelves?: Record<string, BenchShelf>;
  /** keeps the user's houses, with which the devices come */
  houseSource?: HouseSource;
  /** tells the server of devices that were set up, where that takes more than their topics; by name */
  registrars?: Record<string, Registrar>;
  /** reads the firmware versions that devices report */
  firmware?: FirmwareReader;
  /** Readers of broker messages that belong to no device, by the first segment of their topic. */
  topics?: Record<string, TopicReader>;
}
