import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import type { Frame } from '../../device/family/messages';
import { getRootType } from '../../device/frames/frameKey';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { FunctionCustom } from '../../device/kinds/FunctionCustom';
import { NoReplyError, requestReply } from '../../device/reach/request';
import { actionFor } from './links';

// Questions to the devices that scene buttons control, for changes whose reply was lost.

async function loadList<T>(device: DeviceRecord, command: string, name = 'ids') {
  const list = (await requestReply({ device, command }))[name];
  if (!Array.isArray(list)) throw new NoReplyError();
  return list as T[];
}

interface StoredPress {
  mac: string;
  btn: Numeric;
  act?: Numeric[];
}
/** The actions of all scene buttons on a channel, by press */
const loadPresses = async (channel: DeviceRecord) =>
  (
    await loadList<StoredPress>(
      channel,
      SwitchCmdNew.getListLinkDeviceZelR6(getRootType(channel), channel.index_in_root),
    )
  ).map(({ act = [], ...press }) => ({ ...press, action: actionFor(channel, act) }));

/** Whether a press has the same effect on the channels as in `command`, which sets it. */
export async function hasPress(channels: readonly DeviceRecord[], command: string) {
  const { mac, btn, act } = JSON.parse(command) as Required<StoredPress>;
  for (const channel of channels) {
    const stored = (await loadPresses(channel)).find(
      (press) => press.mac === mac && equalVal(press.btn, btn),
    );
    if (stored?.action !== actionFor(channel, act)) return false;
  }
  return true;
}

/** Whether a device or its gateway has executed the command that unlinks a scene button from a channel. */
export async function isUnlinked(channel: DeviceRecord, command: string) {
  const { mac, addr }: Frame = JSON.parse(command);
  if (!FunctionCustom.isDeviceMeshSupportLinkZel(channel.root_type))
    return !(await loadPresses(channel)).some(
      (press) => press.mac === mac && press.action !== undefined,
    );
  const links = await loadList<{ index: Numeric; addr: Numeric }>(
    channel,
    LanCmd.getCmdGetListLinkZelr6(channel),
    'links',
  );
  return !links.some(
    (link) => equalVal(link.addr, addr as Numeric) && equalVal(link.index, channel.index_in_root),
  );
}

/** Whether a switch relays the signals of the scene button with this address. */
export const isRelay = async (device: DeviceRecord, address: string) =>
  (
    await loadList<{ mac: string }>(
      device,
      SwitchCmdNew.getListLinkDeviceZelR6Online(getRootType(device)),
    )
  ).some(({ mac }) => mac === address);
