import type { Numeric } from '../../app/records';

/** Levels of the nine zones in front of a radar, the nearest first: what it measures, and what it takes for a person. */
export interface ZoneLevels {
  /** of somebody who sits or stands still */
  cur_sta?: number[];
  set_sta?: number[];
  /** of somebody who moves */
  cur_mov?: number[];
  set_mov?: number[];
}

/** What a radar tells while somebody watches it. */
export interface RadarReadings {
  lux?: Numeric;
  /** its newest reading */
  debug12?: ZoneLevels;
  /** its last decision, with what led to it: `value` 1 means that somebody is there */
  debug19?: ZoneLevels & { value?: Numeric; reason?: unknown };
}
