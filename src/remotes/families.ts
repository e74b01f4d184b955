import {
  ROOT_TYPE_IR_CHILD,
  ROOT_TYPE_IR_CHILD_V2,
  ROOT_TYPE_IR_WIFI,
  ROOT_TYPE_IR_WIFI_V2,
} from '../app/constants/kinds';
import { CATEGORY_AC, CATEGORY_CUSTOM_AC, POWER_OFF, POWER_ON } from '../app/constants/remotes';
import { KEY_NAME_AC, KEY_NAME_IR_HUB } from '../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../app/flash';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { vibrateOnCommand } from '../app/touchFeedback';
import { checkOnline } from '../device/DeviceStatus';
import { extraOf } from '../device/extraOf';
import type { DeviceFamily } from '../device/family';
import { mayControl } from '../device/rights';
import { getPropertiesAC, powerAC } from './airConditioner';
import { handlerResponseIR } from './replies';
import { acScenes } from './scenes';
import { acTimers } from './timers';

const isOfCategory = ({ category }: DeviceRecord, id: number) => equalVal(category?.id ?? '', id);

/** The temperature that an air-conditioner is set to while it runs. */
function setTemperature(device: DeviceRecord): unknown {
  if (!checkOnline(device)) return;
  if (isOfCategory(device, CATEGORY_AC)) {
    const state = getPropertiesAC(device);
    return equalVal(state?.power, POWER_ON) ? state?.temp : undefined;
  }
  if (!isOfCategory(device, CATEGORY_CUSTOM_AC)) return;
  const { power, temp } = extraOf(device);
  return power ? temp : undefined;
}
const isOn = (device: DeviceRecord) => setTemperature(device) !== undefined;

function switchOver(device: DeviceRecord) {
  if (!mayControl(device)) return;
  if (!checkOnline(device)) return flashMessageShowWarning(translate('deviceOffLine'));
  vibrateOnCommand();
  const result = powerAC(device, isOn(device) ? POWER_OFF : POWER_ON);
  if (result === 'notLearned') flashMessageShowWarning(translate('ac.notLearned'));
  if (result === 'notSent') flashMessageShowError(translate('warningNotInternet'));
}

/** They send for remotes, and have nothing to switch themselves. */
const hubs: DeviceFamily = {
  name: 'irHubs',
  kinds: [ROOT_TYPE_IR_WIFI, ROOT_TYPE_IR_WIFI_V2],
  onReply: handlerResponseIR,
  screen: () => KEY_NAME_IR_HUB,
  info: { canNotifyOffline: false },
};

const remotes: DeviceFamily = {
  name: 'irRemotes',
  kinds: [ROOT_TYPE_IR_CHILD, ROOT_TYPE_IR_CHILD_V2],
  onReply: handlerResponseIR,
  screen: (device) => (isOfCategory(device, CATEGORY_AC) ? KEY_NAME_AC : undefined),
  info: { canNotifyOffline: false },
  timers: (device) => (isOfCategory(device, CATEGORY_AC) ? acTimers : undefined),
  scenes: (device) => (isOfCategory(device, CATEGORY_AC) ? acScenes(device) : undefined),
  tile: {
    isOn,
    corner: (device) =>
      isOfCategory(device, CATEGORY_AC)
        ? { isOn: isOn(device), onPress: () => switchOver(device) }
        : undefined,
    marks: (device) => (isOn(device) ? [{ text: `${setTemperature(device)}°C` }] : []),
    fields: ['AC', 'data_extra'],
  },
};

export const remoteFamilies = [hubs, remotes];
