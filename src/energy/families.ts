import { ROOT_TYPE_ATM_WIFI_V3 } from '../app/constants/kinds';
import {
  KEY_CALIB_ATM,
  KEY_CALIB_ELMETER,
  KEY_CHECK_CALIB_ELMETER,
  KEY_NAME_DETAIL_ELECTRIC_METER_SCREEN,
} from '../app/constants/routes';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { opensPage } from '../components/tiles/tileParts';
import { commandDevice } from '../device/control';
import { FunctionCustom } from '../device/FunctionCustom';
import { type DeviceFamily, none } from '../device/family';
import { isSwitchTurnOn } from '../device/state';
import { loopingTimers } from '../device/switching/timers';
import { type DeviceTrial, hasPassed } from '../device/trial';
import { channelRows } from '../device-info/channel/rows';
import * as kinds from './kinds';
import { getLinkedSwitchWithATM } from './linkedSwitch';
import { energyRows } from './parts/EnergySettings';
import { pressPower } from './power';
import { readEnergy } from './replies';
import { energyScenes } from './scenes';

const canTurn = ({ root_type }: DeviceRecord) => !FunctionCustom.isDeviceDisableTurn(root_type);

const common = {
  onReply: ({ device, frame }) => void appStore.dispatch(readEnergy(device, frame)),
  control: pressPower,
  scenes: energyScenes,
  links: { afterwards: getLinkedSwitchWithATM },
} satisfies Partial<DeviceFamily>;

/** A tap opens what flows through them; there they are switched. */
const breakers: DeviceFamily = {
  ...common,
  name: 'breakers',
  kinds: kinds.breakers,
  tile: {
    isOn: isSwitchTurnOn,
    corner: opensPage,
    opens: KEY_NAME_DETAIL_ELECTRIC_METER_SCREEN,
  },
  ...none(
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askState',
    'askStates',
    'onLoad',
    'screen',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
  ),
  trial: { screen: () => KEY_CALIB_ATM },
  timers: loopingTimers,
  info: { sections: () => [channelRows, energyRows] },
};

const isBreakerV3 = ({ root_type }: DeviceRecord) => root_type === ROOT_TYPE_ATM_WIFI_V3;

const meterTrial: DeviceTrial = {
  fault: (device) => (isBreakerV3(device) && !hasPassed(device.rtc) ? 'Lỗi RTC' : undefined),
  screen: (device) => (isBreakerV3(device) ? KEY_CHECK_CALIB_ELMETER : KEY_CALIB_ELMETER),
};

/** They take turns too, but do not say when they have ended that. */
const meterTimers = { ...loopingTimers, loops: () => 'unconfirmed' as const };

/** Meters, of which one kind has no relay, and the breaker that speaks as they do. */
const meters: DeviceFamily = {
  ...common,
  name: 'meters',
  kinds: kinds.meters,
  ...none(
    'knows',
    'remotes',
    'firmware',
    'recover',
    'askState',
    'askStates',
    'onLoad',
    'turn',
    'removal',
    'sharing',
    'bluetooth',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
  ),
  trial: meterTrial,
  screen: () => KEY_NAME_DETAIL_ELECTRIC_METER_SCREEN,
  timers: (device) => (canTurn(device) ? meterTimers : undefined),
  tile: {
    asksOnScreen: true,
    isOn: (device) => canTurn(device) && isSwitchTurnOn(device),
    statusText: (device) => (canTurn(device) ? undefined : translate('online')),
    corner: (device) =>
      canTurn(device)
        ? {
            isOn: isSwitchTurnOn(device),
            onPress: () => void commandDevice(device),
          }
        : undefined,
  },
  info: { sections: () => [energyRows] },
};

export const energyFamilies: DeviceFamily[] = [breakers, meters];
