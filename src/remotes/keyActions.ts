import { KEY_ACTION_ALARM } from '../app/constants/actions';
import { ROOT_TYPE_HS_RF } from '../app/constants/kinds';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { DeviceRecord } from '../app/records';
import type { DeviceActions } from '../device/family/actions';
import { getRootType } from '../device/frames/frameKey';
import { HsrfCmd } from '../device/frames/HsrfCmd';
import { MQTTCommand } from '../device/frames/MQTTCommand';
import { codeOf, keysOf, nameOfKey } from './keys';
import { iconOf } from './layouts';
import { keyScreenOf } from './routes';
import { isRadio } from './transmitters';

const learnedKeys = (device: DeviceRecord) =>
  Object.entries(keysOf(device)).filter(([, { key_value }]) => key_value);

/** In timers and scenes, the action of a remote is to press one of its keys. It is identified by the key's name. */
export const keyActions: DeviceActions<string> = {
  choices: () => [],
  openPicker: (device, _picked, resultHandle) =>
    RootNavigator.navigate(keyScreenOf(device), { deviceId: device.id, resultHandle }),
  textOf(device, key) {
    const button = keysOf(device)[key];
    return button ? nameOfKey(key, button) : '';
  },
  command(device, key, source) {
    const button = keysOf(device)[key];
    if (!button?.key_value) return;
    const hub = getRootType(device);
    const code = codeOf(device, button);
    // The key's name and look. They are stored with the command, so that lists of timers can display the key.
    const face = [
      button.key_name,
      key,
      button.image ?? iconOf(key) ?? '',
      button.color ?? '',
    ] as const;
    if (isRadio(device))
      return HsrfCmd.cmdSendDataRfCmdAlarm(ROOT_TYPE_HS_RF, code, ...face, source);
    return source === KEY_ACTION_ALARM
      ? MQTTCommand.cmd_control_alarm_TV(hub, code, ...face, source)
      : MQTTCommand.cmd_control_alarm_TV_for_collection(hub, code, source);
  },
  read(device, { key, data }) {
    const keys = learnedKeys(device);
    const known = keys.find(([place]) => place === key);
    return (known ?? keys.find(([, button]) => codeOf(device, button) === data))?.[0];
  },
};
