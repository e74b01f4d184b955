import { KEY_PERMISSION_SETTING_ADVANCED } from '../../app/constants/roles';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { LanCmd } from '../../device/frames/LanCmd';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../../device/helpers/abilities';
import { TYPE_REGISTER_WSWITCH_PREMIUM } from '../../device/kindNames';
import {
  getMetaDataGatewayTypeDevice,
  groupDeviceLanByNetKeyAppKey,
  isDeviceSwitchLan,
} from '../../device/lan/gateway';
import { getAllDeviceByRoom } from '../../device/lookup';
import { checkAllowByPermission } from '../../device/rights';
import { orderDevice } from '../../device/settings';

/** How bright the light behind the buttons is from a time of day on. */
export interface BacklightPeriod {
  /** "HH:MM" */
  time: string;
  percent: number;
}
/** What colour it has while a channel is on or off: "#rrggbb". */
export interface ButtonColors {
  on: string;
  off: string;
}

const user = () => currentUser()?.id ?? 0;
const addressOf = (device: DeviceRecord) => getMetaDataGatewayTypeDevice(device)?.device_addr ?? 0;

/** Only switches of this line have a light behind their buttons. */
export const hasButtonLights = ({ root_type, root_extra }: DeviceRecord) =>
  isDeviceSwitchLan(root_type) && root_extra === TYPE_REGISTER_WSWITCH_PREMIUM;

/** The light of one switch, as the words of its network tell it. */
interface Light {
  one: (device: DeviceRecord) => string;
  /** for newer switches, many of one gateway at once */
  many: (addresses: readonly number[]) => string;
  /** true when older switches have it too */
  hasOld?: boolean;
}

const brightness = (periods: readonly BacklightPeriod[]): Light => ({
  one: (device) => LanCmd.cmdPercentLightSwt(addressOf(device), user(), periods),
  many: (addresses) => LanCmd.cmdSetLightAllHouse(addresses, user(), periods),
});

const colors = ({ on, off }: ButtonColors): Light => ({
  one: (device) =>
    isDeviceLanSupportNewCodeUpdateBluetooth(device)
      ? LanCmd.cmdColorOnOffSwtNew(addressOf(device), user(), on, off)
      : LanCmd.cmdColorOnOffSwt(
          addressOf(device),
          user(),
          Array.from({ length: Number(device.num_device) }, (_, index) => ({ index, on, off })),
        ),
  many: (addresses) => LanCmd.cmdSetColorAllHouse(addresses, user(), on, off),
  hasOld: true,
});

/** The switches of the house with such a light that this person may set: one record each. */
function switchesOfHouse(): DeviceRecord[] {
  const found = getAllDeviceByRoom(appStore.getState().room.room).filter(
    (device) =>
      hasButtonLights(device) && checkAllowByPermission(device, KEY_PERMISSION_SETTING_ADVANCED),
  );
  return [...new Map(found.map((device) => [device.root_id, device])).values()];
}

/** Rejects with a text for the person when a switch or a gateway refuses or does not answer. */
async function setLight(light: Light, device: DeviceRecord, isAll: boolean) {
  if (!isAll) return void (await orderDevice({ device, command: light.one(device) }));
  const all = switchesOfHouse();
  const groups = groupDeviceLanByNetKeyAppKey(all.filter(isDeviceLanSupportNewCodeUpdateBluetooth));
  const old = all.filter((one) => !isDeviceLanSupportNewCodeUpdateBluetooth(one));
  await Promise.all([
    ...Object.values(groups).map(({ device: first, addrs }) =>
      orderDevice({ device: first, command: light.many(addrs) }),
    ),
    ...(light.hasOld ? old : []).map((one) =>
      orderDevice({ device: one, command: light.one(one) }),
    ),
  ]);
}

export const setBrightness = (
  periods: readonly BacklightPeriod[],
  device: DeviceRecord,
  isAll: boolean,
) => setLight(brightness(periods), device, isAll);
export const setColors = (pair: ButtonColors, device: DeviceRecord, isAll: boolean) =>
  setLight(colors(pair), device, isAll);

const DEFAULT_PERIODS: BacklightPeriod[] = [
  { time: '00:00', percent: 50 },
  { time: '00:00', percent: 100 },
];
/** By day, then by night. */
export const brightnessOf = ({ brightness: told }: DeviceRecord): BacklightPeriod[] =>
  Array.isArray(told) && told.length === 2 ? told : DEFAULT_PERIODS;

export const DEFAULT_COLORS: ButtonColors = { on: '#ff0000', off: '#00ff00' };
export function colorsOf({ color, index_in_root }: DeviceRecord): ButtonColors {
  const told = Array.isArray(color) ? color[Number(index_in_root) - 1] : color;
  return typeof told === 'object' ? { ...DEFAULT_COLORS, ...told } : DEFAULT_COLORS;
}
