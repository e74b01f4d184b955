import {
  GATEWAY_NEW_ESP_TYPE,
  ROOT_TYPE_FAN_OEM_AC,
  ROOT_TYPE_FAN_OEM_DC,
  ROOT_TYPE_FAN_OEM_IR,
  ROOT_TYPE_GATE,
  ROOT_TYPE_GATE_KELTA,
  ROOT_TYPE_GATEWAY,
  ROOT_TYPE_GATEWAY_V2,
  ROOT_TYPE_HS_RF,
  ROOT_TYPE_IR_CHILD,
  ROOT_TYPE_IR_CHILD_V2,
  ROOT_TYPE_IR_WIFI,
  ROOT_TYPE_IR_WIFI_V2,
  ROOT_TYPE_RF_CHILD,
} from '../app/constants/kinds';
import type { DeviceRecord } from '../app/records';
import { FunctionCustom } from './FunctionCustom';
import { convertTypeLanToRootTypeWifi, isDeviceLanChild } from './lan/gateway';

/** The key of the action code in the frames of roller doors. */
export const JSON_KEY_ACTION = 'sdr';

const gateways = [ROOT_TYPE_GATEWAY, ROOT_TYPE_GATEWAY_V2, GATEWAY_NEW_ESP_TYPE];
const fansWithRemote = [ROOT_TYPE_FAN_OEM_IR, ROOT_TYPE_FAN_OEM_DC, ROOT_TYPE_FAN_OEM_AC];

/**
 * The member of a device's frames that holds their code: mostly its kind, for devices behind another one
 * the kind of that one. `lanAsWifi`: gateway switches answer in the words of Wi-Fi switches once the
 * gateway layer has translated them. `sensorAsGateway`: sensors without a hub are spoken to as a gateway.
 */
export function getRootType(
  device: DeviceRecord,
  lanAsWifi = false,
  sensorAsGateway = false,
): string {
  const kind = device.root_type;
  if (kind === ROOT_TYPE_GATE_KELTA) return ROOT_TYPE_GATE;
  const isOpenSensor =
    FunctionCustom.isTypeSensorWithOutHS(kind) || FunctionCustom.isTypeStairSensor(kind);
  if ((sensorAsGateway && isOpenSensor) || FunctionCustom.isTypeDoorMesh(kind))
    return ROOT_TYPE_GATEWAY;
  if (
    kind === ROOT_TYPE_HS_RF ||
    kind === ROOT_TYPE_RF_CHILD ||
    FunctionCustom.isChildRfCenter(kind)
  )
    return ROOT_TYPE_HS_RF;
  if (isDeviceLanChild(kind) || gateways.includes(kind))
    return lanAsWifi ? convertTypeLanToRootTypeWifi(device) : kind;
  if (FunctionCustom.isTypeDoor(kind)) return JSON_KEY_ACTION;
  if (kind === ROOT_TYPE_IR_CHILD) return ROOT_TYPE_IR_WIFI;
  if (kind !== ROOT_TYPE_IR_CHILD_V2) return kind;
  const hub = device.irchild_root_id?.value ?? '';
  return fansWithRemote.find((fan) => hub.includes(fan)) ?? ROOT_TYPE_IR_WIFI_V2;
}
