import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../../app/records';
import { put, slice, telling } from '../../app/slice';

/** A link of radars with switches, which these keep. */
export interface RadarLink {
  id: Id;
  name: string;
  active: Numeric;
  /** one channel of each switch that keeps it */
  devices: DeviceRecord[];
}

const initial = {
  /** null until the switches were asked */
  listRadaLinkOffline: null as RadarLink[] | null,
};
type RadarLinkState = typeof initial;

declare module '../../app/store' {
  interface RootState {
    radarLink: RadarLinkState;
  }
}

type Switched = Pick<RadarLink, 'id' | 'active'>;

export const radarLinkReducer = slice<RadarLinkState>(initial, {
  RESET_LINKS: () => initial,
  SET_LIST_LINK_RADA_OFFLINE: put('listRadaLinkOffline'),
  SET_ACTIVE_LINK_RADA_OFFLINE: ({ listRadaLinkOffline: links }, { data }: { data: Switched }) => ({
    listRadaLinkOffline:
      links?.map((link) => (equalVal(link.id, data.id) ? { ...link, ...data } : link)) ?? null,
  }),
});

export const setDataLinkRadaOffline = telling<RadarLink[]>()('SET_LIST_LINK_RADA_OFFLINE');
export const setActiveLinkRadaOffline = telling<Switched>()('SET_ACTIVE_LINK_RADA_OFFLINE');
