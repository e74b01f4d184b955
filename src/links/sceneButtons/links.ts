import { ACTION_TOGGLE } from '../../app/constants/actions';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric, RoomRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import { canLink, kindOf } from '../../device/kinds';
import { addressOf } from '../../device/lan/gateway';
import { getAllDeviceByRoom } from '../../device/lookup';
import type { ButtonActions, ButtonCollection, ZelLinks } from '../records';

type Rooms = readonly RoomRecord[] | null;

/** Six keys, each of which can be pressed in three ways. A value names both: key + 6 × way. */
export const KEYS: readonly TextKey[] = [
  'zel.sun',
  'zel.moon',
  'zel.star',
  'zel.square',
  'zel.triangle',
  'zel.hexagon',
];
export const PRESSES: readonly TextKey[] = ['zel.press1Time', 'zel.press2Times', 'zel.longPress'];
export const toValue = (key: number, press: number) => key + KEYS.length * press;

/** Works through a gateway, which keeps its links and carries them out. */
export const hasGateway = (button: DeviceRecord) => !FunctionCustom.isTypeZelWithoutHs(button);

/** What a device files the links of a button under: its address behind their gateway, else its root id. */
export const getKeyOfButton = (button: DeviceRecord): string =>
  hasGateway(button) ? String(addressOf(button) ?? '') : button.root_id;

export const isSwitchSupportLinkZelR6 = (device: DeviceRecord): boolean =>
  canLink(device, 'sceneButtons');

export const isDoorOrBlind = (device: DeviceRecord) =>
  FunctionCustom.isTypeDoorSupportLinkZelR6(device) ||
  FunctionCustom.isTypeBlindSupportLinkZelR6(device.root_type);

/** Can the device hear the button? One behind a gateway hears the buttons of that gateway, all others the rest. */
export function isInReach(device: DeviceRecord, button: DeviceRecord): boolean {
  const { root_type: kind } = device;
  if (!kindOf(kind)?.links?.sceneButtons) return false;
  if (FunctionCustom.isDeviceMeshSupportLinkZel(kind) !== hasGateway(button)) return false;
  return !hasGateway(button) || device.topicsub === button.topicsub;
}

/** A list that was stored in place of a record keeps its places as keys. */
export const normalizeZelLinks = (stored: unknown): ZelLinks =>
  typeof stored === 'object' && stored !== null ? { ...(stored as ZelLinks) } : {};

const linksOf = (device: DeviceRecord, buttonKey: string): ButtonActions =>
  normalizeZelLinks(extraOf(device).zelLinks)[buttonKey] ?? {};

/** What a press does with the device; undefined for nothing. */
export function getZelBtnAction(
  device: DeviceRecord,
  buttonKey: string,
  value: number,
): number | undefined {
  const action = linksOf(device, buttonKey)[value];
  return action === undefined || action === null ? undefined : Number(action) || ACTION_TOGGLE;
}

/** The buttons for which a switch passes on what they say. */
export const onlineButtonsOf = (device: DeviceRecord): string[] =>
  [extraOf(device).zelLinksOnline ?? []].flat();

const isOnline = (device: DeviceRecord, buttonRootId: string) =>
  onlineButtonsOf(device).some((id) => equalVal(id, buttonRootId));

/** The switches that pass on what the button says. */
export const getDeviceLinkedZelOnline = (buttonRootId: string): DeviceRecord[] =>
  getAllDeviceByRoom(appStore.getState().room.room).filter((device) =>
    isOnline(device, buttonRootId),
  );

/** All channels that the button drives, and the switches that pass on what it says. */
export const getListDeviceLinkedZelCombined = (
  rooms: Rooms,
  button: DeviceRecord,
): DeviceRecord[] =>
  getAllDeviceByRoom(rooms).filter(
    (device) =>
      isInReach(device, button) &&
      (Object.keys(linksOf(device, getKeyOfButton(button))).length > 0 ||
        isOnline(device, button.root_id)),
  );

export const findCollectionRecord = (
  collections: readonly ButtonCollection[],
  button: DeviceRecord,
  value: number,
) =>
  collections.find(
    (entry) => equalVal(entry.device_id, button.id) && equalVal(entry.button, value),
  );

/** The ways of pressing a key that do something, in words; null when none does. */
export function getZelBtnSubText(
  rooms: Rooms,
  button: DeviceRecord,
  key: number,
  collections: readonly ButtonCollection[] = [],
): string | null {
  const buttonKey = getKeyOfButton(button);
  const devices = getAllDeviceByRoom(rooms).filter((device) => isInReach(device, button));
  const used = PRESSES.filter((_, press) => {
    const value = toValue(key, press);
    return (
      devices.some((device) => getZelBtnAction(device, buttonKey, value) !== undefined) ||
      !!findCollectionRecord(collections, button, value)?.actions?.length
    );
  });
  return used.map((press) => translate(press)).join(', ') || null;
}

// Codes of actions. A switch counts three for each channel; doors and blinds have one each.

/** What a switch is told: 1 on, 2 off, 0 toggle. Gateways take 3 for toggle. */
export const getSwitchActionForLink = (
  device: DeviceRecord,
  action: number,
  toggle: 0 | 3 = 0,
): number => (Number(device.index_in_root) - 1) * 3 + (action === ACTION_TOGGLE ? toggle : action);

/** The action that a list of codes holds for a device, in the form in which it is stored. */
export function actionFor(device: DeviceRecord, codes: readonly Numeric[]): number | undefined {
  if (isDoorOrBlind(device)) return codes[0] === undefined ? undefined : Number(codes[0]);
  const channel = Number(device.index_in_root);
  const own = codes.map(Number).findLast((code) => Math.floor(code / 3) + 1 === channel);
  return own === undefined ? undefined : own % 3 || ACTION_TOGGLE;
}
