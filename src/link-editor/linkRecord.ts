import { ACTION_ON } from '../app/constants/actions';
import {
  COLLECTION_TYPE_RADA_HEATER,
  TYPE_COLLECTION_BUTTON_WITH_SWITCH,
  TYPE_LINK_TWO_ELECTRIC_METER,
} from '../app/constants/collections';
import {
  TYPE_COLLECTION_STAIR,
  TYPE_COLLECTION_SWITCH_SENSOR_MOTION,
} from '../app/constants/picker';
import type { DeviceRecord, Id, Numeric } from '../app/records';
import type { CollectionCondition } from '../automation/records';
import { LanCmd } from '../device/frames/LanCmd';
import { groupDeviceLanForTurn } from '../device/lan/gateway';
import { getDeviceListByRootID } from '../device/lookup';
import { linkSorts, typeOfSort } from './sorts';

/** What is chosen for a link. */
export interface Sides {
  /** what is driven, or what drives; its `select` is the key of a radio button */
  end: DeviceRecord | null;
  /** the switches, each with what it does in `select` */
  channels: readonly DeviceRecord[];
  /** root id of a switch of which all buttons are used */
  rootId?: string;
  /** the wall control of a gate */
  control: DeviceRecord | null;
}

interface LinkCondition extends CollectionCondition {
  /** A command for several channels of a gateway stands in its place. */
  is_combined?: 1;
}

/** Member of the condition that says whether the sensor minds the daylight. */
export const BY_LIGHT = 'active_light';

/** The server sends these commands as its own. */
const SERVER = 1;
const BY_LINK = 5;

const about = (
  { id }: { id: Id },
  key_cdt = 'turn',
  value: Numeric = ACTION_ON,
): LinkCondition => ({ device_id: id, key_cdt, compare: '=', value });

export const followsMotion = (sort: string) =>
  sort === TYPE_COLLECTION_SWITCH_SENSOR_MOTION || sort === COLLECTION_TYPE_RADA_HEATER;

/** One command for the channels of each gateway, sealed for it. */
const combined = (channels: readonly DeviceRecord[], isOn: boolean) =>
  Object.values(groupDeviceLanForTurn(channels, isOn)).map(
    ({ device, deviceListWithAddrAndActions }) => ({
      device_id: device.id,
      action: LanCmd.encodeCmdAesB64(
        device,
        LanCmd.cmdTurnOnListDevice(SERVER, deviceListWithAddrAndActions, BY_LINK),
      ),
      index_action: isOn ? 1 : 2,
    }),
  );

function conditionsOf(sort: string, sides: Sides, isByLight: boolean): LinkCondition[] {
  const { end, channels, rootId, control } = sides;
  if (sort === TYPE_COLLECTION_STAIR)
    return channels.map(({ id_stair, ...channel }) => ({
      ...about(channel, 'turn', channel.select as Numeric),
      ...(id_stair !== undefined && { id: id_stair as Id }),
    }));
  if (!end) return [];
  if (followsMotion(sort)) {
    const leaders = combined(channels, false).map(({ device_id }) => device_id);
    return [
      about(end, BY_LIGHT, isByLight ? 1 : 0),
      ...channels.map((channel) => ({
        ...about(channel),
        ...(leaders.includes(channel.id) && { is_combined: 1 as const }),
      })),
    ];
  }
  if (sort === TYPE_COLLECTION_BUTTON_WITH_SWITCH)
    return [
      about(end, 'turn', String(end.select)),
      ...channels.map((channel) => about(channel, 'turn', '1')),
    ];
  if (sort === TYPE_LINK_TWO_ELECTRIC_METER)
    return [...channels.map((channel) => about(channel, 'turn', 0)), about(end)];
  if (control) return [about(control), about(end)];
  // The switch knows what it drives, and where that listens.
  return [
    about(end),
    ...getDeviceListByRootID(rootId)
      .slice(0, 1)
      .map((first) => about(first, end.root_id, end.topicsub)),
  ];
}

/** Is something chosen for both ends? */
export function isComplete(sort: string, { end, channels, rootId, control }: Sides): boolean {
  const { takes } = linkSorts[sort] ?? {};
  if (sort === TYPE_COLLECTION_STAIR) return channels.length > 1;
  if (takes === 'switch') return !!end && !!rootId;
  return !!end && (takes === 'control' ? !!control : channels.length > 0);
}

/** A link as the server keeps it. */
export const linkRecord = (sort: string, sides: Sides, isByLight: boolean) => ({
  ...{ type: typeOfSort(sort, sides.end), icon: 1, actions: [] },
  condition: conditionsOf(sort, sides, isByLight),
  actionsNewBle: followsMotion(sort)
    ? [...combined(sides.channels, true), ...combined(sides.channels, false)]
    : [],
  active_light: isByLight ? 1 : 0,
});
