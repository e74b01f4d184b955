import { LIST_TYPE_VORN_SWITCH_LAN } from '../app/constants/kindLists';
import * as kind from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';

// `root_extra` of wall switches behind a gateway: the line that they belong to
export const TYPE_REGISTER_WSWITCH_PREMIUM = 'lan_switch_premium';
export const TYPE_REGISTER_WSWITCH_LUXURY = 'lan_switch_luxury';
export const TYPE_REGISTER_WSWITCH_BRENA = 'lan_switch_brena';
const lines: Record<string, string> = {
  [TYPE_REGISTER_WSWITCH_PREMIUM]: 'Premium',
  [TYPE_REGISTER_WSWITCH_LUXURY]: 'Luxury',
  [TYPE_REGISTER_WSWITCH_BRENA]: 'Brena',
};

type Name = TextKey & `deviceTypeNameWithBtn.${string}`;

const kindsByName = {
  'deviceTypeNameWithBtn.wifiWallSwitch': [
    kind.ROOT_TYPE_WALL_SWITCH,
    kind.ROOT_TYPE_WALL_SWITCH_V2,
    kind.ROOT_TYPE_WALL_SWITCH_V3,
    kind.ROOT_TYPE_WALL_SWITCH_BRENA,
    kind.ROOT_TYPE_WALL_SWITCH_BRENA_3V,
    kind.ROOT_TYPE_BRENA_BS,
    kind.ROOT_TYPE_BRENA_BS_V2,
    kind.ROOT_TYPE_PEMU_SWITCH,
    kind.ROOT_TYPE_KESTI_SWITCH,
    kind.ROOT_TYPE_KESTI_SWITCH_V2,
    kind.ROOT_TYPE_KESTI_SWITCH_V3,
  ],
  'deviceTypeNameWithBtn.clockSwitch': [kind.ROOT_TYPE_KESTI_SWITCH_RTC],
  'deviceTypeNameWithBtn.wifiWallSwitchWC': [kind.ROOT_TYPE_WALL_SWITCH_WC],
  'deviceTypeNameWithBtn.miniSwitch': [kind.ROOT_TYPE_SW_MINI, kind.ROOT_TYPE_SW_MINI_V2],
  'deviceTypeNameWithBtn.switchInput': [kind.ROOT_TYPE_SWINPUT, kind.ROOT_TYPE_SWINPUT_V2],
  'deviceTypeNameWithBtn.socket': [
    kind.ROOT_TYPE_SOCKET_SWITCH,
    kind.ROOT_TYPE_SOCKET_SWITCH_V2,
    kind.ROOT_TYPE_JX_02,
  ],
  'deviceTypeNameWithBtn.sovelanMechanicalSwitch': [
    kind.ROOT_TYPE_SWITCH_WSM,
    kind.ROOT_TYPE_VORN_WS_MESH,
  ],
  'deviceTypeNameWithBtn.swShock': [
    kind.ROOT_TYPE_SWSHOCK,
    kind.ROOT_TYPE_SWSHOCK_V2,
    kind.ROOT_TYPE_SWSHOCK_ZOV,
    kind.ROOT_TYPE_SWSHOCK_V2_ZOV,
  ],
  'deviceTypeNameWithBtn.ledSwitch': [kind.ROOT_TYPE_SW_LED, kind.ROOT_TYPE_SW_LED_V2],
  'deviceTypeNameWithBtn.stairSwitch': [
    kind.ROOT_TYPE_STAIR_SWITCH,
    kind.ROOT_TYPE_SWSTAIR,
    kind.ROOT_TYPE_SW_STAIR_SWITCH,
  ],
  'deviceTypeNameWithBtn.stairLed2Line': [kind.ROOT_TYPE_STAIR_LED_2_LINES],
  'deviceTypeNameWithBtn.vornWsl': [kind.ROOT_TYPE_VORN_WSL],
  'deviceTypeNameWithBtn.simSwitch': [
    kind.ROOT_TYPE_SIM_SWITCH,
    kind.ROOT_TYPE_SIM_SWITCH_V2,
    kind.ROOT_TYPE_SIM_SWITCH_V3,
  ],
  'deviceTypeNameWithBtn.sceneButton': [kind.ROOT_TYPE_ZEL_R6],
  'deviceTypeNameWithBtn.driverLed': [kind.ROOT_TYPE_DRIVER_LED, kind.ROOT_TYPE_DRIVER_LED_FT62],
  'deviceTypeNameWithBtn.driverLedSwitch': [kind.ROOT_TYPE_SW_DRIVER_LED],
  'deviceTypeNameWithBtn.driverLedKnob': [kind.ROOT_TYPE_KNOB_DRIVER_LED],
  'deviceTypeNameWithBtn.daliMaster': [kind.ROOT_TYPE_DALI_MASTER],
  'deviceTypeNameWithBtn.led': [kind.ROOT_TYPE_FENAR_LED],
  'deviceTypeNameWithBtn.door': [
    kind.ROOT_TYPE_DOOR,
    kind.ROOT_TYPE_DOOR_2,
    kind.ROOT_TYPE_DOOR_3,
    kind.ROOT_TYPE_DOOR_4,
    kind.ROOT_TYPE_DOOR_5,
    kind.ROOT_TYPE_DOOR_6,
    kind.ROOT_TYPE_DOOR_7,
    kind.ROOT_TYPE_DOOR_8,
    kind.ROOT_TYPE_DOOR_9,
    kind.ROOT_TYPE_DOOR_10,
    kind.ROOT_TYPE_DOOR_12,
    kind.ROOT_TYPE_VORN_DOOR_1,
  ],
  'deviceTypeNameWithBtn.gate': [
    kind.ROOT_TYPE_GATE,
    kind.ROOT_TYPE_GATE_V2,
    kind.ROOT_TYPE_WS_GATE,
    kind.ROOT_TYPE_GATE_KELTA,
  ],
  'deviceTypeNameWithBtn.gateMotor': [kind.ROOT_TYPE_GATE_ZOV, kind.ROOT_TYPE_GATE_ZOV_WIFI],
  'deviceTypeNameWithBtn.blind': [
    kind.ROOT_TYPE_BLIND,
    kind.ROOT_TYPE_BLIND_V2,
    kind.ROOT_TYPE_BLIND_V3,
  ],
  'deviceTypeNameWithBtn.curtainController': [kind.ROOT_TYPE_CURTAIN_CONTROLLER],
  'deviceTypeNameWithBtn.lock': [kind.ROOT_TYPE_SMART_LOOK, kind.ROOT_TYPE_SMART_RIVOLOCK],
  'deviceTypeNameWithBtn.lockHub': [kind.ROOT_TYPE_HUB_SVX_SLOCK],
  'deviceTypeNameWithBtn.camera': [kind.ROOT_TYPE_CAMERA, kind.ROOT_TYPE_CAMERA_2V],
  'deviceTypeNameWithBtn.infraredHub': [kind.ROOT_TYPE_IR_WIFI, kind.ROOT_TYPE_IR_WIFI_V2],
  'deviceTypeNameWithBtn.infraredRemote': [kind.ROOT_TYPE_IR_CHILD, kind.ROOT_TYPE_IR_CHILD_V2],
  'deviceTypeNameWithBtn.rfHub': [kind.ROOT_TYPE_HS_RF],
  'deviceTypeNameWithBtn.rfRemote': [kind.ROOT_TYPE_RF_CHILD, kind.ROOT_TYPE_RF_REMOTE],
  'deviceTypeNameWithBtn.rfButton': [kind.ROOT_TYPE_RF_BTN_COLLECTION],
  'deviceTypeNameWithBtn.sosButton': [kind.ROOT_TYPE_RF_SOS_BTN],
  'deviceTypeNameWithBtn.doorBell': [kind.ROOT_TYPE_RF_DOOR_BELL],
  'deviceTypeNameWithBtn.smoke': [
    kind.ROOT_TYPE_RF_SMOKE,
    kind.ROOT_TYPE_VORN_SMS,
    kind.ROOT_TYPE_VORN_SMS_V2,
  ],
  'deviceTypeNameWithBtn.motion': [
    kind.ROOT_TYPE_RF_MOTION,
    kind.ROOT_TYPE_VORN_MOS,
    kind.ROOT_TYPE_VORN_MOS_V2,
  ],
  'deviceTypeNameWithBtn.wifiOcs': [
    kind.ROOT_TYPE_RF_DOOR,
    kind.ROOT_TYPE_OCS_WIFI,
    kind.ROOT_TYPE_VORN_OCS,
    kind.ROOT_TYPE_VORN_OCS_v2,
  ],
  'deviceTypeNameWithBtn.temperature': [kind.ROOT_TYPE_THS_WIFI, kind.ROOT_TYPE_VORN_THS],
  'deviceTypeNameWithBtn.stairSensor': [kind.ROOT_TYPE_STAIR_SENSOR],
  'deviceTypeNameWithBtn.antiTheft': [kind.ROOT_TYPE_THIEF],
  'deviceTypeNameWithBtn.pump': [kind.ROOT_TYPE_BUOY],
  'deviceTypeNameWithBtn.presence': [kind.ROOT_TYPE_RADA],
  'deviceTypeNameWithBtn.bathroomHeater': [kind.ROOT_TYPE_RADA_WC],
  'deviceTypeNameWithBtn.breaker': [
    kind.ROOT_TYPE_ATM_SWITCH,
    kind.ROOT_TYPE_ATM_SWITCH_V2,
    kind.ROOT_TYPE_ATM_WIFI_V3,
  ],
  'deviceTypeNameWithBtn.atmAntiShockInsulation': [kind.ROOT_TYPE_ATM_FPH_SWITCH],
  'deviceTypeNameWithBtn.electricMeter': [
    kind.ROOT_TYPE_ELECTRIC_METER,
    kind.ROOT_TYPE_ELECTRIC_K_METER,
  ],
  'deviceTypeNameWithBtn.fanWifi': [kind.ROOT_TYPE_FAN_WIFI],
  'deviceTypeNameWithBtn.fanOEM': [
    kind.ROOT_TYPE_FAN_OEM_AC,
    kind.ROOT_TYPE_FAN_OEM_DC,
    kind.ROOT_TYPE_FAN_OEM_IR,
  ],
  'deviceTypeNameWithBtn.gateway': [
    kind.ROOT_TYPE_GATEWAY,
    kind.ROOT_TYPE_GATEWAY_V2,
    kind.GATEWAY_NEW_ESP_TYPE,
  ],
} satisfies Partial<Record<Name, string[]>>;

const names = new Map(
  Object.entries(kindsByName).flatMap(([name, kinds]) =>
    kinds.map((one) => [one, name as Name] as const),
  ),
);

type Named = Pick<DeviceRecord, 'root_type'> &
  Partial<Pick<DeviceRecord, 'root_extra' | 'num_device'>>;

/** Wall switches behind a gateway are sold in lines that look different. */
function getLanSwitchName({ root_type, root_extra, num_device: num }: Named): string {
  const line = lines[root_extra ?? ''] ?? 'Luxury';
  switch (root_type) {
    case kind.ROOT_TYPE_VORN_SWITCH_WC:
      return translate('deviceTypeNameWithBtn.wifiWallSwitchWC', { type: 'BLE' });
    case kind.ROOT_TYPE_VORN_SWSHOCK:
      return `${translate('deviceTypeNameWithBtn.swShock')} ${line}`;
    case kind.ROOT_TYPE_VORN_WSWITCH_QDR:
      return translate('deviceTypeNameWithBtn.lanWallSwitchQDR', { line });
  }
  return translate('deviceTypeNameWithBtn.lanWallSwitch', { line, num });
}

/** What sort of device it is, in the words of a shop. */
export function getDeviceTypeName(device: Named): string {
  const name = names.get(device.root_type);
  if (name) return translate(name, { num: device.num_device, type: 'Wi-Fi' });
  return LIST_TYPE_VORN_SWITCH_LAN.has(device.root_type)
    ? getLanSwitchName(device)
    : translate('unknown');
}
