import { KEY_ACTION_ALARM } from '../app/constants/actions';
import {
  ALARM_DLED_BOTH,
  ALARM_DLED_BRIGHTNESS,
  ALARM_DLED_OFF,
  ALARM_DLED_ON,
  ALARM_DLED_TOPIC,
  ALARM_DLED_WARMTH,
  TURN_OFF,
  TURN_ON,
} from '../app/constants/lighting';
import type { DeviceRecord } from '../app/records';
import { DLedCmd, type LightSetting } from './DLedCmd';

/** What an alarm was told before, as its command holds it. */
interface StoredCommand {
  value?: number;
  ls?: LightSetting[];
}

const ALL = DLedCmd.DEFAULT_GROUP_ID;
/** of an alarm for which nobody has chosen a brightness; percent */
const DARK = 5;

/**
 * What a LED network is sent when its alarm goes off. A light that was not chosen anew stays as it was
 * stored; for a scene the alarm keeps its id.
 */
export function getValueActionDled(
  device: DeviceRecord,
  kind: number,
  chosen: { color?: number; pcn?: number },
  stored: StoredCommand = {},
): unknown {
  const turn = (action: number) =>
    DLedCmd.getCmdToTurnOnOffAllNet(device, ALL, action, KEY_ACTION_ALARM);
  const { color, pcn } = chosen;
  const [before] = stored.ls ?? [];
  switch (kind) {
    case ALARM_DLED_ON:
      return turn(TURN_ON);
    case ALARM_DLED_OFF:
      return turn(TURN_OFF);
    case ALARM_DLED_WARMTH:
      return DLedCmd.getCmdSetWarmthAll(color ?? stored.value ?? 0, device, KEY_ACTION_ALARM);
    case ALARM_DLED_BRIGHTNESS:
      return DLedCmd.getCmdSetBrightnessAll(pcn ?? stored.value ?? 0, device, KEY_ACTION_ALARM);
    case ALARM_DLED_BOTH: {
      const light = { pcn: pcn ?? before?.pcn ?? DARK, color: color ?? before?.color ?? 0 };
      return DLedCmd.getCmdSendTopicLed(device, [{ group_id: ALL, ...light }], KEY_ACTION_ALARM);
    }
    case ALARM_DLED_TOPIC:
      return device.topicID;
  }
}
