import { LOCAL_NAME_KEY } from '../app/constants/bluetooth';
import {
  ROOT_TYPE_STAIR_SENSOR,
  ROOT_TYPE_VORN_DOOR_1,
  ROOT_TYPE_VORN_MOS_V2,
  ROOT_TYPE_VORN_OCS_v2,
  ROOT_TYPE_VORN_SMS_V2,
  ROOT_TYPE_VORN_SWITCH_WC,
  ROOT_TYPE_VORN_SWSHOCK,
  ROOT_TYPE_VORN_THS,
  ROOT_TYPE_VORN_WS_MESH,
  ROOT_TYPE_VORN_WSL,
  ROOT_TYPE_VORN_WSWITCH,
  ROOT_TYPE_ZEL_R6,
} from '../app/constants/kinds';
import { FunctionCustom } from '../device/FunctionCustom';
import { getRootIdByPeripheral } from '../device/helpers/bluetoothNames';
import { isDeviceLan } from '../device/lan/gateway';
import type { Peripheral } from '../platform/bluetooth/types';
import { getLocalNameByPeripheral, getRootTypeByRootID, isServiceDataMesh } from './adverts';

/** A device nearby that can be set up. */
export interface ScannedDevice extends Peripheral {
  name: string;
  /** its kind, as far as its name tells it */
  root_type: string;
  root_extra?: string;
  /** number of its channels */
  num_device?: number;
}

const MAKER = 'Sovelan';
const TYPE_REGISTER_WSWITCH_PREMIUM = 'lan_switch_premium';
/** stands in the name of a lock that waits for its set-up, which has a screen of its own */
const LOCK_WAITS = '@';

type Marks = Partial<Omit<ScannedDevice, keyof Peripheral>> & { name?: string };
const mesh = (kind: string): Marks => ({ name: `Mesh_${kind}`, root_type: kind });
const inAnyCase = (word: string) => new RegExp(word, 'i');

/** What words in the name of a mesh device say. Later ones overrule earlier ones. */
const words: readonly [RegExp, Marks][] = [
  [/^/, mesh(ROOT_TYPE_VORN_WSWITCH)],
  [
    RegExp(LOCAL_NAME_KEY.STAIR_SENSOR),
    { name: ROOT_TYPE_STAIR_SENSOR, root_type: ROOT_TYPE_STAIR_SENSOR },
  ],
  [RegExp(LOCAL_NAME_KEY.WSM), mesh(ROOT_TYPE_VORN_WS_MESH)],
  [RegExp(LOCAL_NAME_KEY.ZEL_R6), { name: ROOT_TYPE_ZEL_R6, root_type: ROOT_TYPE_ZEL_R6 }],
  [RegExp(LOCAL_NAME_KEY.SMSV2), mesh(ROOT_TYPE_VORN_SMS_V2)],
  [RegExp(LOCAL_NAME_KEY.SDOOR), mesh(ROOT_TYPE_VORN_DOOR_1)],
  [/pre|PRE/, { root_extra: TYPE_REGISTER_WSWITCH_PREMIUM }],
  [RegExp(LOCAL_NAME_KEY.SWWC), { root_type: ROOT_TYPE_VORN_SWITCH_WC }],
  [inAnyCase(LOCAL_NAME_KEY.VORNOCS), { root_type: ROOT_TYPE_VORN_OCS_v2 }],
  [/_1L_\d+/i, { root_type: ROOT_TYPE_VORN_WSL }],
  [inAnyCase(LOCAL_NAME_KEY.VORNmos), { root_type: ROOT_TYPE_VORN_MOS_V2 }],
  [inAnyCase(LOCAL_NAME_KEY.SHOCK), { root_type: ROOT_TYPE_VORN_SWSHOCK }],
  [inAnyCase(LOCAL_NAME_KEY.VORNsms), { root_type: ROOT_TYPE_VORN_SMS_V2 }],
  [inAnyCase(LOCAL_NAME_KEY.VORNths), { root_type: ROOT_TYPE_VORN_THS }],
];

function readMeshName(text: string): Marks {
  const marks: Marks = Object.assign(
    {},
    ...words.filter(([word]) => word.test(text)).map(([, said]) => said),
  );
  const channels = /_1L_(\d+)/i.exec(text)?.[1];
  if (channels) marks.num_device = Number(channels);
  const kind = getRootTypeByRootID(text);
  if (kind) marks.root_type = kind;
  return marks;
}

/** A mesh device that can join a gateway. */
export function discoverDeviceLanConfig(peripheral: Peripheral): ScannedDevice | undefined {
  const name = getLocalNameByPeripheral(peripheral);
  const isMesh =
    /svx|SVX/.test(name) &&
    !!peripheral.advertising.isConnectable &&
    !!peripheral.advertising.serviceData &&
    isServiceDataMesh(peripheral);
  if (!isMesh) return;
  const marks = /svx_|SVX_/.test(name) ? readMeshName(name) : {};
  return { ...peripheral, name, root_type: '', ...marks };
}

/** A lock that waits for its set-up, under its root id. */
export function discoverWaitingLock(peripheral: Peripheral): ScannedDevice | undefined {
  const name = getLocalNameByPeripheral(peripheral);
  const kind = getRootTypeByRootID(name);
  if (!name.endsWith(LOCK_WAITS) || !FunctionCustom.isTypeSlock(kind)) return;
  return { ...peripheral, name: getRootIdByPeripheral(peripheral), root_type: kind };
}

/** A device that takes its network and its topics over Bluetooth. */
export function discoverDeviceConfig(peripheral: Peripheral): ScannedDevice | undefined {
  const name = getLocalNameByPeripheral(peripheral);
  const kind = getRootTypeByRootID(name);
  if (name === MAKER || !kind || name.includes(LOCK_WAITS)) return;
  if (FunctionCustom.isTypeGateZov(kind) || isDeviceLan(kind)) return;
  return { ...peripheral, name, root_type: kind };
}

/** Whatever a person can set up. A lock that waits for nothing has its owner. */
export function discoverNewDevice(peripheral: Peripheral): ScannedDevice | undefined {
  const found = discoverDeviceLanConfig(peripheral) ?? discoverDeviceConfig(peripheral);
  const device = FunctionCustom.isTypeSlock(found?.root_type) ? undefined : found;
  const added = device ?? discoverWaitingLock(peripheral);
  return added && { num_device: FunctionCustom.getNumBtnByRootId(added.name), ...added };
}
