import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import type { Numeric } from '../app/records';
import { appStore } from '../app/store';
import { FunctionCustom } from './FunctionCustom';
import { familyOf } from './family';
import { SwitchCmdNew } from './frames/SwitchCmdNew';
import { isDeviceLan } from './lan/gateway';

/** What a switch or a door tells of a sensor that is linked with it. */
export interface LinkedSensor {
  /** its MAC address */
  id?: string;
  /** firmware; 0 until it has reported */
  v?: Numeric;
  bat?: Numeric;
  /** 1 while a smoke sensor warns; the second stands in reports of that alone */
  war?: Numeric;
  warning?: Numeric;
  [member: string]: unknown;
}

/** Lets the sensor's own family read it, as if the sensor had said it. Wi-Fi sensors speak for themselves. */
export function linkedSensorHeard(
  sensor: LinkedSensor,
  code: number = SwitchCmdNew.KEY_GET_LINK_SENSOR,
) {
  const device = FunctionCustom.getDeviceByMacAddress(sensor.id, appStore.getState().room.room);
  if (!device || !isDeviceLan(device.root_type)) return;
  familyOf(device.root_type)?.onReply?.({
    device,
    devices: [device],
    frame: { ...sensor, [ROOT_TYPE_GATEWAY]: code },
    road: 'mqtt',
    topic: device.topicpub,
  });
}
