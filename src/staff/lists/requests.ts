import type { DeviceRecord, Reply } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';

/** A device of the factory's account, as the server tells it. */
export interface BenchItem extends Partial<DeviceRecord> {
  /** its root id */
  id: string;
  /** its root type */
  type: string;
}
export type BenchReply = Reply<BenchItem[]>;

/** All devices that still belong to the factory's account. */
export const getListDeviceOfDefaultUser = (): Promise<BenchReply> =>
  RequestClient.asUser(ApiUrlTable.getListDeviceOfDefaultUser());

/** Those of one kind. */
export const getListDeviceOfDefaultUserByType = (type: string): Promise<BenchReply> =>
  RequestClient.asUser(ApiUrlTable.getListDeviceOfDefaultUserByType(), { type });
