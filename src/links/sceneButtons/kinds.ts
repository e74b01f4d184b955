import * as kind from '../../app/constants/kinds';
import { devices } from '../../app/drawings/devices';
import type { KindRow } from '../../device/kinds';

export const sceneButtons: readonly KindRow[] = [
  {
    kind: kind.ROOT_TYPE_ZEL_R6,
    name: 'deviceTypeNameWithBtn.sceneButton',
    picture: devices.sceneButtons,
    sort: 'sceneButton',
    road: 'gateway',
    worksAlone: true,
    firmware: { isOnBattery: true, isOverBluetooth: true },
  },
];
