import {
  RADA_WC_BUTTON_TURN_ON,
  RADA_WC_DEFAULT_STATE,
  RADA_WC_RUN_MULTI_CHANNEL,
} from '../../app/constants/radar';
import { KEY_RADA_WC_CONTROL_BUTTON } from '../../app/constants/routes';
import { convertDateTimeToTimeStamp } from '../../app/helpers/dates';
import { convertArrayToNumberBit } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import type { DeviceOrders } from '../../device/orders';
import type { SceneActions } from '../../device/scenes';
import type { DeviceClock, DeviceTimers } from '../../device/timers';
import { keepsAll, type OutputStates, PERSON_ITEMS_RADA_WC, statesIn } from './outputs';
import { RadaWcCmd } from './RadaWcCmd';

const orders: DeviceOrders<OutputStates> = {
  choices: () => [],
  openPicker: (device, picked, onPick) =>
    RootNavigator.push(KEY_RADA_WC_CONTROL_BUTTON, { deviceId: device.id, picked, onPick }),
  textOf: (_, states) =>
    PERSON_ITEMS_RADA_WC.flatMap(({ text }, output) => {
      const state = states[output] ?? RADA_WC_DEFAULT_STATE;
      if (state === RADA_WC_DEFAULT_STATE) return [];
      return `${translate(text)}: ${translate(state === RADA_WC_BUTTON_TURN_ON ? 'on' : 'off')}`;
    }).join(', '),
  command: ({ root_type }, states, source) =>
    RadaWcCmd.controlMultiButtonCollection(root_type, states, source),
  read(_, { actions, action }) {
    const states = Array.isArray(actions)
      ? actions.map(Number)
      : statesIn((action ?? 0) as Numeric);
    return keepsAll(states) ? undefined : states;
  },
  code: (_, states) => convertArrayToNumberBit(states),
};

const clock: DeviceClock = {
  list: ({ root_type }) => RadaWcCmd.cmdGetListAlarmRada(root_type),
  write: ({ root_type }, { moment, week, code }) =>
    RadaWcCmd.cmdSetRadarAlarm(root_type, {
      t_start: convertDateTimeToTimeStamp(moment),
      ...{ data: code, t: RADA_WC_RUN_MULTI_CHANNEL, loop: week },
    }),
  onlyAdds: true,
  remove: ({ root_type }, id) => RadaWcCmd.cmdDeleteAlarmRada(root_type, id),
  activate: ({ root_type }, id, isActive) =>
    RadaWcCmd.cmdSetStateAlarmRada(root_type, id, isActive ? 1 : 0),
};

export const bathroomTimers: DeviceTimers<OutputStates> = { ...orders, clock };

export const bathroomActions: SceneActions<OutputStates> = { ...orders, isOffered: false };
