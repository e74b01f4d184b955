import type { DeviceRecord, Id, Numeric } from '../app/records';

/** A post of the warranty programme: who shares it can claim one of its gifts. */
export interface RewardPost {
  id: Id;
  title: string;
  /** HTML */
  content?: string | null;
  /** JSON: addresses of its pictures */
  imgs?: string | null;
  /** JSON: its gifts, and how much of each */
  data_extra?: string | null;
  /** `IS_SHARED` when the user has shared it */
  is_shared?: Numeric | null;
  /** of what he has claimed for that */
  status?: Numeric | null;
  start_date: string;
  end_date: string;
  /** 1: a claim needs the link of what was shared */
  require_link_share?: Numeric | null;
}

/** A device whose warranty can be extended. */
export interface WarrantyDevice extends DeviceRecord {
  /** true while a claim for it waits for the maker */
  post_share_pending?: unknown;
}

/** What has made a device's warranty longer. */
export interface WarrantyHistoryEntry {
  /** months */
  value: Numeric;
  /** an `ADD_BY_*` */
  source_type: Numeric;
  timecreate: string;
}
