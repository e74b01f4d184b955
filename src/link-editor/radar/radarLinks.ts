import { ACTION_OFF, ACTION_ON } from '../../app/constants/actions';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { decodeBase64Name, encodeBase64Name } from '../../app/helpers/base64';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id, Numeric } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { askDevice } from '../../device/ask';
import { checkOnline } from '../../device/DeviceStatus';
import { FunctionCustom } from '../../device/FunctionCustom';
import { SwitchCmd } from '../../device/frames/SwitchCmd';
import { canLink } from '../../device/kinds';
import { getAllDeviceByRoom, getDeviceListByRootID } from '../../device/lookup';
import { askedInEachHouse } from '../../device/perHouse';
import { isRefused, tellLink } from '../../links/ask';
import { type RadarLink, setActiveLinkRadaOffline, setDataLinkRadaOffline } from './slice';

// Switches hear radars near them. Each keeps the links that concern it, and needs neither cloud nor gateway for them.

/** A link in the words of the switches, which know each other and the radars by their addresses. */
interface LinkWords {
  id: number;
  /** base64 */
  name: string;
  /** all radars have to agree, or one of them */
  type: 'and' | 'or';
  active: Numeric;
  /** `val` 1 somebody is there, 0 nobody */
  cond: { mac: string; val: number }[];
  /** what each switch does; `self` marks the one that reads it */
  act: { mac: string; acts: number[]; self?: 1 }[];
}

/** The devices of a link, with what they see or do in `select`. */
export interface RadarLinkForm {
  name: string;
  isAnd: boolean;
  radars: readonly DeviceRecord[];
  channels: readonly DeviceRecord[];
}

const PATIENCE = 4000;

const rooms = () => appStore.getState().room.room;
export const isOn = ({ select }: DeviceRecord) => equalVal(select as Numeric, ACTION_ON);
export const chosen = (isSo: boolean) => (isSo ? ACTION_ON : ACTION_OFF);
const macOf = ({ root_id }: DeviceRecord) => FunctionCustom.getMacAddressByRootID(root_id);
/** One channel of each switch. */
const firstOfEach = (channels: readonly DeviceRecord[]) => {
  const known = new Set<string>();
  return channels.filter(({ root_id }) => known.size < known.add(root_id).size);
};

export const canKeepRadarLinks = (device: DeviceRecord) => canLink(device, 'radars');

/** Asks the switches of the house which links with radars they keep. Silent ones keep no other from being shown. */
async function askSwitches() {
  const links = new Map<Id, RadarLink>();
  const ask = async (device: DeviceRecord) => {
    const answer = await askDevice({
      device,
      command: SwitchCmd.getListLinkSwitchWithRada(device),
    });
    for (const { id, name, active } of (answer.ids ?? []) as LinkWords[]) {
      const devices = [...(links.get(id)?.devices ?? []), device];
      links.set(id, { id, name: decodeBase64Name(name), active, devices });
    }
  };
  await Promise.allSettled(
    firstOfEach(getAllDeviceByRoom(rooms()).filter(canKeepRadarLinks)).map(ask),
  );
  appStore.dispatch(setDataLinkRadaOffline([...links.values()]));
}

export const { load: getListLinkRadaOffline, onHouseLoad } = askedInEachHouse(
  () => void askSwitches(),
);

/** What a link does, as one of its switches tells it; rejects when that is silent. */
export async function getDetailCollectionRadaOffline({ id, name, devices }: RadarLink) {
  const [device] = devices;
  if (!device) throw translate('deviceGone');
  const command = SwitchCmd.getDetailLinkSwitchWithRada(device, id);
  const { cond, act, type } = (await askDevice({ device, command })) as unknown as LinkWords;
  const at = (mac: string) =>
    getAllDeviceByRoom(rooms()).filter((one) => macOf(one) === mac.toUpperCase());
  const form: RadarLinkForm = {
    ...{ name, isAnd: type === 'and' },
    radars: cond.flatMap(({ mac, val }) =>
      at(mac)
        .slice(0, 1)
        .map((radar) => ({ ...radar, select: chosen(val === 1) })),
    ),
    channels: act.flatMap(({ mac, acts }) =>
      acts.flatMap((action) =>
        at(mac)
          .filter(({ index_in_root }) => equalVal(index_in_root, Math.ceil(action / 2)))
          .map((channel) => ({ ...channel, select: chosen(action % 2 === 1) })),
      ),
    ),
  };
  return form;
}

/** Has each switch room for one more link? The person is told which has not. */
async function haveRoom(devices: readonly DeviceRecord[]) {
  const faults = await Promise.all(
    devices.map((device) =>
      askDevice({
        ...{ device, timeout: PATIENCE },
        command: SwitchCmd.sendCheckAllowLinkRadaOffline(device),
      }).then(
        (answer) => isRefused(answer) && translate('link.full', { name: device.name }),
        () => translate('deviceSilent', { nameDevice: device.name }),
      ),
    ),
  );
  for (const fault of faults) if (fault) flashMessageShowError(fault);
  return !faults.some(Boolean);
}

/** Every switch is given the whole link, with its own part marked. False when it is not made. */
export async function addRadarLink({ name, isAnd, radars, channels }: RadarLinkForm) {
  const devices = firstOfEach(channels);
  if (!(await haveRoom(devices))) return false;
  const link: LinkWords = {
    // Its switches have to know it by the same number.
    id: Math.floor(Date.now() / 1000),
    ...{ name: encodeBase64Name(name), type: isAnd ? 'and' : 'or', active: 1 },
    cond: radars.map((radar) => ({ mac: macOf(radar), val: isOn(radar) ? 1 : 0 })),
    act: devices.map((device) => ({
      mac: macOf(device),
      acts: channels
        .filter(({ root_id }) => root_id === device.root_id)
        .map((channel) => SwitchCmd.getCodeActionTurn(channel, isOn(channel))),
    })),
  };
  for (const [index, device] of devices.entries()) {
    const act = link.act.map((entry, at) =>
      at === index ? { ...entry, self: 1 as const } : entry,
    );
    const command = SwitchCmd.addLinkSwitchWithRada(device, { ...link, act });
    if (await tellLink({ device, command })) continue;
    // Half a link would surprise people.
    for (const told of devices.slice(0, index))
      askDevice({
        device: told,
        command: SwitchCmd.deleteLinkSwitchWithRada(told, link.id),
      }).catch(() => {});
    return false;
  }
  getListLinkRadaOffline();
  return true;
}

/** Tells something to all switches that keep a link, if all can hear it. */
async function tellAll({ devices }: RadarLink, command: (device: DeviceRecord) => string) {
  const offline = devices.filter(
    (device) => !checkOnline(getDeviceListByRootID(device.root_id)[0]),
  );
  for (const { name } of offline) flashMessageShowWarning(translate('links.offline', { name }));
  if (offline.length > 0) return false;
  const done = await Promise.all(
    devices.map((device) => tellLink({ device, command: command(device) })),
  );
  return done.every(Boolean);
}

export async function deleteRadarLink(link: RadarLink) {
  const isDone = await tellAll(link, (device) =>
    SwitchCmd.deleteLinkSwitchWithRada(device, link.id),
  );
  getListLinkRadaOffline();
  return isDone;
}

export async function activateRadarLink(link: RadarLink, isActive: boolean) {
  const active = isActive ? 1 : 0;
  const isDone = await tellAll(link, (device) =>
    SwitchCmd.sendActiveLinkSwitchWithRada(device, link.id, active),
  );
  if (isDone) appStore.dispatch(setActiveLinkRadaOffline({ id: link.id, active }));
}
