import {
  COLLECTION_TYPE_RADA_HEATER,
  COLLECTION_TYPE_RADA_SWITCH,
  COLLECTION_TYPE_WSGATE_GATE,
  COLLECTION_TYPE_WSGATE_GATEZOV,
  CONNECT_SWITCH_BLIND_V2,
  TYPE_COLLECTION_BUTTON_WITH_SWITCH,
  TYPE_COLLECTION_STAIR_LAN,
  TYPE_LINK_SWV3_DLED,
  TYPE_LINK_TWO_ELECTRIC_METER,
} from '../app/constants/collections';
import * as kind from '../app/constants/kinds';
import {
  CONNECT_SWITCH_GATE_ZOV,
  TYPE_COLLECTION_STAIR,
  TYPE_COLLECTION_SWITCH_BLIND,
  TYPE_COLLECTION_SWITCH_GATE,
  TYPE_COLLECTION_SWITCH_SENSOR_MOTION,
} from '../app/constants/picker';
import type { DeviceRecord } from '../app/records';
import type { TextKey } from '../app/texts/translate';
import { isMotionSensor, isRadar } from '../automation/linkSides';
import { FunctionCustom } from '../device/FunctionCustom';

/** One end of a link: what can be chosen for it. */
interface End {
  title: TextKey;
  isOffered: (device: DeviceRecord) => boolean;
}

export interface LinkSort {
  name: TextKey;
  /** what is driven, or what drives; none for switches that act as one */
  end?: End;
  /** what stands at the other end: channels, one of them, a whole switch, or the wall control of a gate */
  takes: 'channels' | 'channel' | 'switch' | 'control';
  /** of a single channel; any of the person's own when left out */
  isTaken?: (device: DeviceRecord) => boolean;
  /** Pages of devices begin it: it is not offered for a new link. */
  isPreset?: boolean;
}

const end = (title: TextKey, ...kinds: string[]): End => ({
  title,
  isOffered: ({ root_type }) => kinds.includes(root_type),
});
const gates = [kind.ROOT_TYPE_GATE, kind.ROOT_TYPE_GATE_V2];
const wingGates = end('link.wingGate', kind.ROOT_TYPE_GATE_ZOV, kind.ROOT_TYPE_GATE_ZOV_WIFI);

/** The newer blinds are saved under a type of their own. */
const newBlinds = [
  kind.ROOT_TYPE_BLIND_V2,
  kind.ROOT_TYPE_BLIND_V3,
  kind.ROOT_TYPE_CURTAIN_CONTROLLER,
];

/** What can be linked, by the `type` under which it is kept. */
export const linkSorts: Record<string, LinkSort> = {
  [TYPE_COLLECTION_STAIR]: { name: 'connectStair', takes: 'channels' },
  [TYPE_COLLECTION_SWITCH_SENSOR_MOTION]: {
    name: 'connectSwitchSensorMotion',
    end: { title: 'link.motionSensor', isOffered: isMotionSensor },
    takes: 'channels',
  },
  [COLLECTION_TYPE_RADA_HEATER]: {
    name: 'connectSwitchRada',
    end: { title: 'link.radar', isOffered: isRadar },
    takes: 'channels',
  },
  [COLLECTION_TYPE_RADA_SWITCH]: {
    name: 'linkSwitchRadaOfflineText',
    end: { title: 'link.radar', isOffered: isRadar },
    takes: 'channels',
  },
  [TYPE_COLLECTION_SWITCH_BLIND]: {
    name: 'connectSwitchBlind',
    end: end('link.blind', kind.ROOT_TYPE_BLIND, ...newBlinds),
    takes: 'switch',
  },
  [TYPE_COLLECTION_SWITCH_GATE]: {
    name: 'connectSwitchGate',
    end: end('link.gate', ...gates, kind.ROOT_TYPE_WS_GATE),
    takes: 'switch',
  },
  [CONNECT_SWITCH_GATE_ZOV]: { name: 'connectSwitchGateZov', end: wingGates, takes: 'switch' },
  [COLLECTION_TYPE_WSGATE_GATE]: {
    name: 'connectWsGateToGate',
    end: end('link.gate', ...gates),
    takes: 'control',
  },
  [COLLECTION_TYPE_WSGATE_GATEZOV]: {
    name: 'connectWsGateToGateZov',
    end: wingGates,
    takes: 'control',
  },
  [TYPE_COLLECTION_BUTTON_WITH_SWITCH]: {
    name: 'RFcenter.linkButtonCollectionSwitchText',
    end: end('link.radioButton', kind.ROOT_TYPE_RF_BTN_COLLECTION),
    takes: 'channels',
    isPreset: true,
  },
  [TYPE_LINK_TWO_ELECTRIC_METER]: {
    name: 'ElMeter.dualMeterBalanceMode',
    end: end(
      'link.meter',
      ...[
        kind.ROOT_TYPE_ELECTRIC_METER,
        kind.ROOT_TYPE_ELECTRIC_K_METER,
        kind.ROOT_TYPE_ATM_SWITCH,
      ],
      ...[kind.ROOT_TYPE_ATM_WIFI_V3, kind.ROOT_TYPE_ATM_SWITCH_V2],
      kind.ROOT_TYPE_ATM_FPH_SWITCH,
    ),
    takes: 'channel',
    isTaken: (device) =>
      device.type === kind.TYPE_SWITCH &&
      FunctionCustom.isSwitchSupportLinkTwoElectricMeter(device),
    isPreset: true,
  },
  [TYPE_LINK_SWV3_DLED]: {
    name: 'DriverLed.switchLink',
    end: {
      title: 'link.lamps',
      isOffered: ({ root_type }) => FunctionCustom.isTypeDriverLed(root_type),
    },
    takes: 'channel',
    isTaken: ({ root_type }) => FunctionCustom.isSupportLinkSwitchWithDriverLed(root_type),
    isPreset: true,
  },
};

/** The sort of a link that is kept under a type. */
export function sortOfType(type: string): string {
  if (type === CONNECT_SWITCH_BLIND_V2) return TYPE_COLLECTION_SWITCH_BLIND;
  if (type === TYPE_COLLECTION_STAIR_LAN) return TYPE_COLLECTION_STAIR;
  return linkSorts[type] ? type : TYPE_COLLECTION_STAIR;
}
/** The type under which a link of this sort is kept. */
export const typeOfSort = (sort: string, driven: DeviceRecord | null): string =>
  sort === TYPE_COLLECTION_SWITCH_BLIND && newBlinds.includes(driven?.root_type ?? '')
    ? CONNECT_SWITCH_BLIND_V2
    : sort;
