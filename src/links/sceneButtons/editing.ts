import { COLLECTION_AVAILABLE } from '../../app/constants/picker';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { done, once } from '../../app/server/once';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { currentHouse, currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { FunctionCustom } from '../../device/FunctionCustom';
import { getRootType } from '../../device/frameKey';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { addressOf } from '../../device/lan/gateway';
import type { ButtonCollection } from '../records';
import { setDataDeviceZelFromServer } from '../slices';
import {
  getKeyOfButton,
  getSwitchActionForLink,
  getZelBtnAction,
  hasGateway,
  isDoorOrBlind,
} from './links';

/** What a press does with each channel, by the id of its record. */
export type Actions = Readonly<Record<string, number>>;

export function actionsOfPress(
  devices: readonly DeviceRecord[],
  button: DeviceRecord,
  value: number,
): Actions {
  const buttonKey = getKeyOfButton(button);
  return Object.fromEntries(
    devices.flatMap((device) => {
      const action = getZelBtnAction(device, buttonKey, value);
      return action === undefined ? [] : [[device.id, action]];
    }),
  );
}

/** One message, and the channels that it is about. */
interface Step {
  /** who has to agree */
  device: DeviceRecord;
  command: string;
  channels: DeviceRecord[];
}

const codeFor = (device: DeviceRecord, action: number, toggle: 0 | 3) =>
  isDoorOrBlind(device) ? action : getSwitchActionForLink(device, action, toggle);

/**
 * What has to be told so that a press does something else. A device is told all that it does on this press; a
 * gateway keeps the targets of all its devices in one list.
 */
export function stepsTo(
  button: DeviceRecord,
  value: number,
  devices: readonly DeviceRecord[],
  before: Actions,
  after: Actions,
): Step[] {
  const changed = devices.filter(({ id }) => before[id] !== after[id]);
  if (changed.length === 0) return [];
  const codes = (channels: readonly DeviceRecord[], toggle: 0 | 3) =>
    channels.flatMap((channel) => {
      const action = after[channel.id];
      return action === undefined ? [] : [{ channel, code: codeFor(channel, action, toggle) }];
    });
  if (hasGateway(button)) {
    const acts = codes(devices, 3).map(({ channel, code }) => ({
      addr: addressOf(channel) ?? 0,
      act: code,
    }));
    return [
      {
        device: button,
        command: LanCmd.getCmdAddLinkZelR6(button, value, acts),
        channels: changed,
      },
    ];
  }
  return [...new Set(changed.map(({ root_id }) => root_id))].map((rootId) => {
    const channels = devices.filter(({ root_id }) => root_id === rootId);
    const device = channels[0] as DeviceRecord;
    const command = SwitchCmdNew.addLinkDeviceZelR6Offline(
      getRootType(device),
      FunctionCustom.getMacAddressByRootID(button.root_id),
      value,
      codes(channels, 0).map(({ code }) => code),
      button.battery,
      button.version,
    );
    return { device, command, channels };
  });
}

/** A scene that a press runs. */
export interface SceneChoice {
  id: Id;
  name: string;
}

export const scenesOfPress = (collection: ButtonCollection | undefined): SceneChoice[] =>
  (collection?.actions ?? []).map(({ action = '', name = '' }) => ({ id: action, name }));

export const isSameChoice = (one: readonly SceneChoice[], other: readonly SceneChoice[]) =>
  one.length === other.length &&
  one.every(({ id }) => other.some((scene) => equalVal(scene.id, id)));

/** `type` of the automations that scene buttons start. The list of automations leaves them out. */
const TYPE_COLLECTION_SCENE_BUTTON = 20;

/** Loads which scenes the server runs for the keys of all scene buttons. */
export async function loadCollections(): Promise<ButtonCollection[]> {
  const { token_id = '' } = currentUser() ?? {};
  const url = ApiUrlTable.getListCollectionZel(token_id, currentHouse()?.id ?? '');
  const { data } = await RequestClient.get<ButtonCollection[] | null>(url);
  const collections = data ?? [];
  appStore.dispatch(setDataDeviceZelFromServer(collections));
  return collections;
}

/** Lets the server run scenes on a press. */
export async function saveScenes(
  button: DeviceRecord,
  value: number,
  scenes: readonly SceneChoice[],
  stored: ButtonCollection | undefined,
) {
  const collection = {
    ...(stored && { id: stored.id }),
    name: `${button.id}_${value}`,
    active: 1,
    icon: 1,
    type: TYPE_COLLECTION_SCENE_BUTTON,
    condition: [{ device_id: button.id, key_cdt: 'turn', compare: '=', value }],
    actions: scenes.map(({ id, name }) => ({
      device_id: 1,
      type: COLLECTION_AVAILABLE,
      name,
      action: id,
    })),
  };
  const fields = { collection: JSON.stringify(collection) };
  if (stored) return RequestClient.asUser(ApiUrlTable.urlUpdateAutoCollection(), fields);
  const home_id = currentHouse()?.id ?? '';
  return done(
    await once({
      name: ['scenes of a press', home_id, fields],
      send: () => RequestClient.asUser(ApiUrlTable.urlAddAutoCollection(), { ...fields, home_id }),
      // A press has one entry.
      look: async () =>
        (await loadCollections()).some(
          (kept) => equalVal(kept.device_id, button.id) && equalVal(kept.button, value),
        ),
    }),
  );
}
