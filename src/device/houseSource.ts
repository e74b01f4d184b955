import type { HouseRecord, Id, Reply } from '../app/records';
import type { Dispatch } from '../app/store';
import type { MqttConnection } from '../platform/mqtt/types';

/**
 * The list of the user's houses. The house feature keeps it and plugs in here: the rooms and devices of
 * the current house come with it.
 */
export interface HouseSource {
  /** Asks the server for the houses, one of them with its devices; '' stands for the first one. */
  getAllHouse: (
    token: string,
    houseId: Id,
    options?: { signal: AbortSignal },
  ) => Promise<Reply<HouseRecord[]>>;
  /**
   * Settles which house is the current one, stores the list and hands it to `processData`. `isGone` tells
   * that the house shown so far no longer is the user's.
   */
  handleDataAllHouse: (
    houses: HouseRecord[],
    currentHouse: HouseRecord | null,
    broker: MqttConnection | null,
    dispatch: Dispatch,
    isGone?: boolean,
  ) => Promise<void> | void;
}

let source: HouseSource | undefined;

export function installHouseSource(added: HouseSource) {
  source = added;
}

export const houseSource = (): HouseSource | undefined => source;
