import { JSON_KEY_ACTION } from '../../app/constants/doors';
import {
  ROOT_TYPE_ELECTRIC_K_METER,
  ROOT_TYPE_ELECTRIC_METER,
  ROOT_TYPE_GATE,
  ROOT_TYPE_GATE_KELTA,
  ROOT_TYPE_GATEWAY_V2,
  ROOT_TYPE_IR_WIFI_V2,
} from '../../app/constants/kinds';
import { IR_WIFI_V2_PRO } from '../../app/constants/remotes';
import { DEVICE_ROLE_OWNER } from '../../app/constants/roles';
import { KEY_SCREEN_CALIB_SW } from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { Secure } from '../../app/secure';
import { appStore } from '../../app/store';
import { benchShelf } from '../../device/bench';
import { FunctionCustom } from '../../device/FunctionCustom';
import { familyOf } from '../../device/family';
import { DeviceCmd } from '../../device/frames/DeviceCmd';
import { LanCmd } from '../../device/frames/LanCmd';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import { allKinds, kindOf } from '../../device/kinds';
import { MQTTControl, MqttControlNew } from '../../device/mqtt/send';
import { type BenchItem, type BenchReply, getListDeviceOfDefaultUserByType } from './requests';

/** One of the lists of devices that staff test before they are sold. */
export interface BenchList {
  title: string;
  /** the part of the store that holds it: the breakers and the switches share one */
  slice: 'atm' | 'elMeter';
  accepts: (kind: string) => boolean;
  /** kinds that can be picked out */
  filter?: () => string[];
  /** a pull loads only the picked kind again */
  isPickKept?: boolean;
  /** what only the records of this list have */
  more?: (item: BenchItem) => Partial<DeviceRecord>;
  /** asks a device how it is */
  ask: (device: DeviceRecord) => void;
  /** asks for more, once all have been asked */
  askMore?: (device: DeviceRecord) => void;
  /** Each tile tells why the device is not ready. */
  showsFault?: boolean;
  /** the variant of a kind, below the name */
  variantOf?: (device: DeviceRecord) => string | undefined;
  showsMode?: boolean;
  /** Kinds whose check has a list of its own: from here they go to the last station at once. */
  releases?: (kind: string) => boolean;
}

const askWith = (key: string, device: DeviceRecord) =>
  void MqttControlNew.sendCmd(device, DeviceCmd.getCmdGetEspInfo(key));
const ask = (device: DeviceRecord) => askWith(device.root_type, device);

/** The next tap must turn it back even before the device has answered: its record knows at once. */
function toggle(device: DeviceRecord) {
  MqttControlNew.sendCmd(device, SwitchCmdNew.getCmdTurnOnOffBaseCurrentState(device));
  device.value = device.value === 'on' ? 'off' : 'on';
}

/** A tap switches a device, where its family has nothing better to try. */
export function press(device: DeviceRecord) {
  if (!familyOf(device.root_type)?.trial?.press?.(device)) toggle(device);
}

/** A long press opens the check of a device, or its last station. */
export function hold(device: DeviceRecord, { releases }: BenchList) {
  const kind = device.root_type;
  const { open, screen } = (releases?.(kind) ? undefined : familyOf(kind)?.trial) ?? {};
  const fault = faultOf(device);
  if (fault) flashMessageShowError(fault);
  else if (open) open(device);
  else RootNavigator.navigate(screen?.(device) ?? KEY_SCREEN_CALIB_SW, { deviceTest: device });
}

/** Why a device is not ready for its next station. */
export const faultOf = (device: DeviceRecord) => familyOf(device.root_type)?.trial?.fault?.(device);

/** The kinds of a list that can be picked out, in their order. */
const pickable = (isIn: (kind: string) => boolean) =>
  allKinds()
    .filter(({ kind, trialPlace }) => trialPlace && isIn(kind))
    .sort((a, b) => Number(a.trialPlace) - Number(b.trialPlace))
    .map(({ kind }) => kind);

export const breakers: BenchList = {
  title: 'Calib ATM',
  slice: 'atm',
  accepts: FunctionCustom.isTypeATM,
  ask,
};

export const meters: BenchList = {
  title: 'Calib Bộ kiểm soát điện năng',
  slice: 'elMeter',
  accepts: FunctionCustom.isTypeElectricMeter,
  filter: () => pickable(FunctionCustom.isTypeElectricMeter),
  ask,
  showsFault: true,
};

/** Switches, doors and what else is tested with them. The radio chip of a hub comes alone, too. */
export const isDeviceSupport = (kind: string): boolean =>
  !!kindOf(kind)?.isTested ||
  allKinds().some(({ radioChip }) => radioChip === kind) ||
  (FunctionCustom.isTypeSwitch(kind) && !FunctionCustom.isTypeElectricMeter(kind)) ||
  FunctionCustom.isTypeDoor(kind);

/** The member of a frame that names the command. */
function getRootType(kind: string): string {
  if (kind === ROOT_TYPE_GATE_KELTA) return ROOT_TYPE_GATE;
  return FunctionCustom.isTypeDoor(kind) ? JSON_KEY_ACTION : kind;
}

const isGatewayV2 = (kind: string) => kind === ROOT_TYPE_GATEWAY_V2;

/** In the factory the network of a gateway has the beginning of its id for keys. */
function factoryNetwork(id: string) {
  const key = id.slice(0, 16);
  return {
    value: JSON.stringify({ name: '', netkey: key, appkey: key, device_addr: 0, devkey: '' }),
  } as DeviceRecord['gateway_info'];
}

export const switches: BenchList = {
  title: 'Calib Công tắc',
  slice: 'atm',
  accepts: isDeviceSupport,
  releases: FunctionCustom.isTypeATM,
  filter: () => pickable((kind) => !FunctionCustom.isTypeElectricMeter(kind)),
  isPickKept: true,
  more: ({ id, type }) => ({
    type_user: 1,
    ...(isGatewayV2(type) && { gateway_info: factoryNetwork(id) }),
  }),
  ask: (device) => askWith(getRootType(device.root_type), device),
  askMore(device) {
    if (isGatewayV2(device.root_type))
      MqttControlNew.sendCmd(device, LanCmd.cmdGetInfoGateway(device));
  },
  variantOf({ root_type, root_extra }) {
    if (root_type !== ROOT_TYPE_IR_WIFI_V2) return undefined;
    return root_extra === IR_WIFI_V2_PRO ? '(pro)' : '(basic)';
  },
  showsMode: true,
};

/** Puts the devices of a reply into the store, listens to them and asks how they are. */
export function processData(list: BenchList, { data }: BenchReply) {
  const devices = (data ?? [])
    .filter(({ type, topicpub, topicsub }) => list.accepts(type) && topicpub && topicsub)
    .map(
      (item) =>
        ({
          ...item,
          root_type: item.type,
          root_id: item.id,
          aesKey: Secure.keyById(item.id),
          aesIV: Secure.ivById(item.id),
          value: 'off',
          index_in_root: 1,
          // Until it is sold staff may do with it what its owner may.
          device_role: DEVICE_ROLE_OWNER,
          ...list.more?.(item),
        }) as unknown as DeviceRecord,
    );
  for (const { topicpub } of devices) MQTTControl.subscribe(topicpub);
  const shelf = benchShelf(list.slice);
  if (shelf) appStore.dispatch(shelf.put(devices));
  devices.forEach(list.ask);
  if (list.askMore) devices.forEach(list.askMore);
}

/** Meters of both sorts are picked as one. */
export async function loadKind(kind: string): Promise<BenchReply> {
  if (kind !== ROOT_TYPE_ELECTRIC_K_METER) return getListDeviceOfDefaultUserByType(kind);
  const replies = await Promise.all(
    [ROOT_TYPE_ELECTRIC_METER, kind].map(getListDeviceOfDefaultUserByType),
  );
  const data = replies.flatMap((reply) => {
    if (!Array.isArray(reply.data)) throw 'Không tải được danh sách thiết bị';
    return reply.data;
  });
  return { ...replies[0], data } as BenchReply;
}
