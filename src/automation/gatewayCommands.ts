import { COLLECTION_TYPE_RADA_HEATER, TYPE_COLLECTION_TIMER } from '../app/constants/collections';
import { TYPE_COLLECTION_SWITCH_SENSOR_MOTION } from '../app/constants/picker';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { currentUser } from '../app/session';
import { LanCmd, SourceActionDeviceLan } from '../device/frames/LanCmd';
import { groupDeviceLanForCollection, groupDeviceLanForTurn } from '../device/lan/gateway';
import { getDeviceById } from '../device/lookup';
import { MqttControlNew } from '../device/mqtt/send';
import type { CollectionRecord } from './records';

// What the server sends to gateways for several of their channels at once.

/** A command for one gateway, sealed for it. */
interface GatewayCommand {
  device_id: Id;
  action: string;
  /** of a link: whether it is sent when the channels go on (1) or off (2) */
  index_action?: 1 | 2;
}

/** `type` of a step whose command is part of a joined one, and of a joined one */
export const MEMBER = 4;
export const JOINED = 5;
/** Member of a link's condition that says whether the sensor minds the daylight. */
export const BY_LIGHT = 'active_light';

export const followsMotion = (type: string) =>
  type === TYPE_COLLECTION_SWITCH_SENSOR_MOTION || type === COLLECTION_TYPE_RADA_HEATER;

/** A channel that a command switches: odd codes switch on, even ones off. */
export const channelTold = (device: DeviceRecord, command: string): DeviceRecord => ({
  ...device,
  select: JSON.parse(command).action % 2 === 1 ? 1 : 2,
});

/** One list of commands for each gateway; `select` of a channel is what it does. */
export const listsOfGateways = (
  channels: readonly DeviceRecord[],
  source: number,
  withoutDoors = false,
): GatewayCommand[] =>
  Object.values(groupDeviceLanForCollection(channels, withoutDoors)).map((group) => ({
    device_id: group.device.id,
    action: MqttControlNew.encryptAesB64Cmd(
      group.device,
      LanCmd.cmdTurnOnListDevice(
        currentUser()?.id ?? 0,
        group.deviceListWithAddrAndActions,
        source,
      ),
    ),
  }));

export const commandsOfTimer = (channels: readonly DeviceRecord[]) =>
  listsOfGateways(channels, SourceActionDeviceLan.ALARM, true);

/** The server sends these commands as its own. */
const SERVER = 1;
const BY_LINK = 5;

/** What the gateways are told when all channels of a link go on, and when they go off. */
export const commandsOfLink = (channels: readonly DeviceRecord[]): GatewayCommand[] =>
  [true, false].flatMap((isOn) =>
    Object.values(groupDeviceLanForTurn(channels, isOn)).map(
      ({ device, deviceListWithAddrAndActions }) => ({
        device_id: device.id,
        action: LanCmd.encodeCmdAesB64(
          device,
          LanCmd.cmdTurnOnListDevice(SERVER, deviceListWithAddrAndActions, BY_LINK),
        ),
        index_action: isOn ? 1 : 2,
      }),
    ),
  );

/**
 * What the server keeps beside a timer or a link and does not list. It forgets that when a record comes back
 * without it.
 */
export function unlistedParts({ type, actions = [], condition = [] }: CollectionRecord) {
  if (equalVal(type ?? '', TYPE_COLLECTION_TIMER)) {
    const channels = actions.flatMap((step) => {
      const device = equalVal(step.type ?? '', MEMBER) && getDeviceById(step.device_id);
      return device ? [channelTold(device, String(step.action))] : [];
    });
    return { actionsNewBle: commandsOfTimer(channels) };
  }
  if (!followsMotion(String(type ?? ''))) return {};
  const light = condition.find(({ key_cdt }) => key_cdt === BY_LIGHT);
  const channels = condition.flatMap((entry) => {
    const device = entry !== light && getDeviceById(entry.device_id);
    return device ? [device] : [];
  });
  return {
    actionsNewBle: commandsOfLink(channels),
    active_light: equalVal(light?.value ?? 0, 1) ? 1 : 0,
  };
}
