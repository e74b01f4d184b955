import * as kind from '../app/constants/kinds';
import { WIFI_WAYS } from '../app/constants/setup';
import { devices } from '../app/drawings/devices';
import type { KindRow } from '../device/kinds';

const hub = {
  name: 'deviceTypeNameWithBtn.infraredHub',
  picture: devices.irHub,
  sort: 'infraredHub',
  road: 'wifi',
} satisfies Partial<KindRow>;
export const irHubs: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_IR_WIFI,
    isTested: true,
    trialPlace: 18,
    ...hub,
    adding: [{ group: 'hubs', place: 5, name: { is: 'IR smart' }, ways: WIFI_WAYS }],
  },
  { kind: kind.ROOT_TYPE_IR_WIFI_V2, isTested: true, trialPlace: 19, ...hub },
];

const remote = {
  name: 'deviceTypeNameWithBtn.infraredRemote',
  picture: devices.remote,
  sort: 'remote',
} satisfies Partial<KindRow>;
export const irRemotes: readonly KindRow[] = [
  { kind: kind.ROOT_TYPE_IR_CHILD, ...remote, frameKey: kind.ROOT_TYPE_IR_WIFI },
  {
    kind: kind.ROOT_TYPE_IR_CHILD_V2,
    ...remote,
    frameKey: kind.ROOT_TYPE_IR_WIFI_V2,
    isSentByFans: true,
  },
];

export const rfRemotes: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_RF_CHILD,
    name: 'deviceTypeNameWithBtn.rfRemote',
    picture: devices.rfRemote,
    frameKey: kind.ROOT_TYPE_HS_RF,
    sort: 'radioRemote',
    // What it tells is the version of its hub.
    firmware: { isApart: true },
  },
];
