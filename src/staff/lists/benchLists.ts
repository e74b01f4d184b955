import { JSON_KEY_ACTION } from '../../app/constants/doors';
import * as kinds from '../../app/constants/kinds';
import { IR_WIFI_V2_PRO } from '../../app/constants/remotes';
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
import { MQTTControl, MqttControlNew } from '../../device/mqtt/send';
import { type BenchItem, type BenchReply, getListDeviceOfDefaultUserByType } from './requests';

declare module '../../app/records' {
  interface DeviceRecord {
    /** dBm, of a device on the test bench */
    rssi?: number;
    /** 1 while its clock runs */
    rtc?: unknown;
  }
}

/** What a list gives to the screens that it opens. */
export interface Reloads {
  /** as when the list opens */
  loadData: () => void;
  /** the same without the spinner */
  refreshData: () => void;
}

/** One of the lists of devices that staff test before they are sold. */
export interface BenchList {
  title: string;
  /** the part of the store that holds it: the breakers and the switches share one */
  slice: 'atm' | 'elMeter';
  accepts: (kind: string) => boolean;
  /** kinds that can be picked out */
  filter?: readonly string[];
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
export function press(device: DeviceRecord, { refreshData }: Reloads) {
  if (!familyOf(device.root_type)?.trial?.press?.(device, refreshData)) toggle(device);
}

/** A long press opens the check of a device, or its last station. */
export function hold(device: DeviceRecord, { loadData }: Reloads) {
  const { open, screen } = familyOf(device.root_type)?.trial ?? {};
  const fault = faultOf(device);
  if (fault) flashMessageShowError(fault);
  else if (open) open(device, loadData);
  else
    RootNavigator.navigate(screen?.(device) ?? KEY_SCREEN_CALIB_SW, {
      deviceTest: device,
      loadData,
    });
}

/** Why a device is not ready for its next station. */
export const faultOf = (device: DeviceRecord) => familyOf(device.root_type)?.trial?.fault?.(device);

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
  filter: [kinds.ROOT_TYPE_ELECTRIC_K_METER, kinds.ROOT_TYPE_ATM_WIFI_V3],
  ask,
  showsFault: true,
};

const otherKindsOfSwitches: ReadonlySet<string> = new Set([
  kinds.ROOT_TYPE_KESTI_SWITCH_V2,
  kinds.ROOT_TYPE_KESTI_SWITCH_V3,
  kinds.ROOT_TYPE_WALL_SWITCH_V2,
  kinds.ROOT_TYPE_WALL_SWITCH_V3,
  kinds.ROOT_TYPE_SWITCH_WSM,
  kinds.ROOT_TYPE_WALL_SWITCH_WC,
  kinds.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
  kinds.ROOT_TYPE_SWSHOCK,
  kinds.ROOT_TYPE_SWSHOCK_V2,
  kinds.ROOT_TYPE_SWSHOCK_ZOV,
  kinds.ROOT_TYPE_SWSHOCK_V2_ZOV,
  kinds.ROOT_TYPE_WALL_SWITCH_BRENA,
  kinds.ROOT_TYPE_IR_WIFI,
  kinds.ROOT_TYPE_IR_WIFI_V2,
  kinds.ROOT_TYPE_GATEWAY_V2,
  kinds.ROOT_TYPE_GATE_KELTA,
  kinds.ROOT_TYPE_FENAR_LED,
  kinds.ROOT_TYPE_KESTI_SWITCH_RTC,
  kinds.ROOT_TYPE_BLIND_V3,
  kinds.ROOT_TYPE_CURTAIN_CONTROLLER,
  kinds.ROOT_TYPE_GATE_ZOV,
  kinds.ROOT_TYPE_GATE_ZOV_WIFI,
  kinds.ROOT_TYPE_WS_GATE,
  kinds.ROOT_TYPE_HS_RF,
  kinds.ROOT_TYPE_SFRF_HUB,
  kinds.ROOT_TYPE_SFRF_HUB_PRO,
  kinds.ROOT_TYPE_SFRF_HUB_MCU,
  kinds.ROOT_TYPE_HUB_SVX_SLOCK,
  kinds.ROOT_TYPE_FAN_OEM_DC,
  kinds.ROOT_TYPE_FAN_OEM_IR,
  kinds.ROOT_TYPE_FAN_OEM_AC,
  kinds.ROOT_TYPE_OCS_WIFI,
]);

export const isDeviceSupport = (kind: string): boolean =>
  otherKindsOfSwitches.has(kind) ||
  (FunctionCustom.isTypeSwitch(kind) && !FunctionCustom.isTypeElectricMeter(kind)) ||
  FunctionCustom.isTypeDoor(kind);

/** The member of a frame that names the command. */
function getRootType(kind: string): string {
  if (kind === kinds.ROOT_TYPE_GATE_KELTA) return kinds.ROOT_TYPE_GATE;
  return FunctionCustom.isTypeDoor(kind) ? JSON_KEY_ACTION : kind;
}

const isGatewayV2 = (kind: string) => kind === kinds.ROOT_TYPE_GATEWAY_V2;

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
  filter: [
    kinds.ROOT_TYPE_WALL_SWITCH_BRENA,
    kinds.ROOT_TYPE_KESTI_SWITCH_V2,
    kinds.ROOT_TYPE_KESTI_SWITCH_V3,
    kinds.ROOT_TYPE_BRENA_BS,
    kinds.ROOT_TYPE_SW_LED,
    kinds.ROOT_TYPE_SW_LED_V2,
    kinds.ROOT_TYPE_BRENA_BS_V2,
    kinds.ROOT_TYPE_WALL_SWITCH_V2,
    kinds.ROOT_TYPE_WALL_SWITCH_V3,
    kinds.ROOT_TYPE_SWITCH_WSM,
    kinds.ROOT_TYPE_WALL_SWITCH_WC,
    kinds.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
    kinds.ROOT_TYPE_SWSHOCK,
    kinds.ROOT_TYPE_SWSHOCK_V2,
    kinds.ROOT_TYPE_SWSHOCK_ZOV,
    kinds.ROOT_TYPE_SWSHOCK_V2_ZOV,
    kinds.ROOT_TYPE_STAIR_SWITCH,
    kinds.ROOT_TYPE_IR_WIFI,
    kinds.ROOT_TYPE_IR_WIFI_V2,
    kinds.ROOT_TYPE_THIEF,
    kinds.ROOT_TYPE_BUOY,
    kinds.ROOT_TYPE_RADA,
    kinds.ROOT_TYPE_KESTI_SWITCH_RTC,
    kinds.ROOT_TYPE_THS_WIFI,
    kinds.ROOT_TYPE_BLIND_V3,
    kinds.ROOT_TYPE_CURTAIN_CONTROLLER,
    kinds.ROOT_TYPE_OCS_WIFI,
    kinds.ROOT_TYPE_FAN_WIFI,
    kinds.ROOT_TYPE_WS_GATE,
    kinds.ROOT_TYPE_HS_RF,
    kinds.ROOT_TYPE_FAN_OEM_DC,
    kinds.ROOT_TYPE_FAN_OEM_IR,
    kinds.ROOT_TYPE_FAN_OEM_AC,
    kinds.ROOT_TYPE_RADA_WC,
  ],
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
    if (root_type !== kinds.ROOT_TYPE_IR_WIFI_V2) return undefined;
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
  if (kind !== kinds.ROOT_TYPE_ELECTRIC_K_METER) return getListDeviceOfDefaultUserByType(kind);
  const replies = await Promise.all(
    [kinds.ROOT_TYPE_ELECTRIC_METER, kind].map(getListDeviceOfDefaultUserByType),
  );
  const data = replies.flatMap((reply) => {
    if (!Array.isArray(reply.data)) throw 'Không tải được danh sách thiết bị';
    return reply.data;
  });
  return { ...replies[0], data } as BenchReply;
}
