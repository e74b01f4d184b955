import type { DeviceRecord } from '../../app/records';

/** A device that was just set up. */
export interface FinishedSetup {
  /** Its first channel, with its present topics and keys */
  device: DeviceRecord;
  /**
   * The records that the server has created for it. Empty if the house still had the device, which was then reset or got
   * other settings.
   */
  created: readonly DeviceRecord[];
  /** If it was behind a gateway before: its earlier `gateway_child_info` */
  formerNetwork?: string;
}

/**
 * One step after a setup. The next phase begins when it's done. If it fails, the others still run, so what must not get
 * lost is a job of its own.
 */
export type SetupStep = (setup: FinishedSetup) => unknown;

/**
 * What a feature or a device family does after a device was set up, new or again. Most of it restores what was lost when
 * the device was reset or deleted. The phases run in this order.
 */
export interface AfterSetup {
  /** Gives the user what comes with a new device, such as a prize. */
  reward?: SetupStep;
  /** Connects the devices behind it again. They use its topics, and it may have forgotten them. */
  connection?: SetupStep;
  /** Restores what a hub stores for these devices, such as their sounds. */
  hubSettings?: SetupStep;

  // Only for devices that the house still had:

  /** Gives guests access in the manufacturer's cloud again. */
  access?: SetupStep;
  /** Renews what is stored elsewhere with the device's keys, such as scenes and timers. */
  commands?: SetupStep;

  // For these devices, as soon as they respond. Before these steps, the app asks for their state:

  /** Requests the states of the devices behind it. */
  states?: SetupStep;
  /** Restores settings that the device itself stores. */
  settings?: SetupStep;
  /** Restores links with other devices. */
  links?: SetupStep;
}

/** The steps, or a function that returns those for a device. */
export type AfterSetupOf = AfterSetup | ((device: DeviceRecord) => AfterSetup | undefined);

/** `known`: the house still had the device. `responding`: the same, and it responds. */
type Devices = 'new' | 'all' | 'known' | 'responding';

/** The phases in their order, and the devices for which they run */
export const phases = Object.entries({
  reward: 'new',
  connection: 'all',
  hubSettings: 'all',
  access: 'known',
  commands: 'known',
  states: 'responding',
  settings: 'responding',
  links: 'responding',
} satisfies Record<keyof AfterSetup, Devices>) as [keyof AfterSetup, Devices][];
