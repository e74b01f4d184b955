import { ROOT_TYPE_SIM_SWITCH_V3 } from '../app/constants/kinds';
import {
  KEY_NAME_CALIB_SIM_SW,
  KEY_NAME_CALIB_SWITCH_CHECK,
  KEY_SCREEN_CALIB_KESTI_RTC,
} from '../app/constants/routes';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { ImageRegistry } from '../components/pictures/ImageRegistry';
import { askForInfo } from '../device/askForState';
import { checkOnline } from '../device/DeviceStatus';
import type { DeviceFamily, TileMark } from '../device/family';
import { kindOf } from '../device/kinds';
import type { Knowers } from '../device/knowing';
import { sendCommand } from '../device/mqtt/send';
import { channels } from '../device/switching/channels';
import { loopingTimers, switchTimers } from '../device/switching/timers';
import { InfoDetailSimView } from '../sim/InfoDetailSimView';
import { simTold } from '../sim/sim';
import { handlerResponseSwitchWC } from './bathroom';
import { HandlerResponseKestiRtc, switchClock } from './clock';
import { clockSwitchBluetooth, KestiRtc } from './KestiRtc';
import * as kinds from './kinds';
import { inputModuleScenes, shockSwitchScenes } from './scenes';
import { askForInputs, inputsTold } from './settings/inputs';
import { switchRows } from './settings/rows';
import { askForProtection, protectsPeople, shockRows, shockTold } from './settings/shock';
import { wallSwitchTimers } from './timers';

const switching = {
  ...channels,
  trial: {
    screen: ({ root_type }) =>
      kindOf(root_type)?.isChecked ? KEY_NAME_CALIB_SWITCH_CHECK : undefined,
  },
  info: {
    sections: (device) => (protectsPeople(device) ? [shockRows, switchRows] : [switchRows]),
  },
} satisfies Partial<DeviceFamily>;

const wallSwitches: DeviceFamily = {
  ...switching,
  name: 'wallSwitches',
  kinds: kinds.wallSwitches,
  timers: wallSwitchTimers,
};

/** Of the protection a switch tells only when somebody switches it. */
const protectionKnown: Knowers = { disable_as: 'moment' };

const isLeaking = ({ leakage }: DeviceRecord) => equalVal(leakage, 1);

/** Switches that cut the power when it finds its way through a person. */
const shockSwitches: DeviceFamily = {
  ...switching,
  name: 'shockSwitches',
  kinds: kinds.shockSwitches,
  knows: protectionKnown,
  onReply(reply) {
    switching.onReply(reply);
    shockTold(reply);
  },
  askState(device) {
    askForInfo(device);
    askForProtection(device);
  },
  scenes: shockSwitchScenes,
  tile: {
    ...switching.tile,
    isAlarm: isLeaking,
    marks(device) {
      const drawing = ImageRegistry.warningShock;
      if (isLeaking(device)) return [{ drawing, tone: 'alarm', label: translate('tile.leakage') }];
      // Nobody may trust what was true before it fell silent.
      const isSafe = device.leakage !== undefined && checkOnline(device);
      return isSafe ? [{ drawing, tone: 'quiet', label: translate('tile.noLeakage') }] : [];
    },
  },
};

/** An input and which of its conditions holds: the first is green, the second red on all screens. */
const getSwInputStatus = (state: unknown, name: string): TileMark => {
  if (equalVal(state, 2)) return { text: name, tone: 'alarm' };
  if (equalVal(state, 1)) return { text: name, tone: 'accent' };
  return { icon: 'circle-small', tone: 'quiet', label: translate('tile.noInput', { name }) };
};

const switchInputs: DeviceFamily = {
  ...switching,
  name: 'switchInputs',
  kinds: kinds.switchInputs,
  onReply(reply) {
    switching.onReply(reply);
    inputsTold(reply);
  },
  askState(device) {
    askForInfo(device);
    askForInputs(device);
  },
  scenes: inputModuleScenes,
  tile: {
    ...switching.tile,
    marks: (device) =>
      ['AC', 'DC'].map((name, at) =>
        getSwInputStatus(checkOnline(device) ? device.inputs?.[at]?.state : undefined, name),
      ),
    fields: ['inputs'],
  },
};

/** Switches with a clock of their own; they take commands over Bluetooth too. */
const clockSwitches: DeviceFamily = {
  ...switching,
  name: 'clockSwitches',
  kinds: kinds.clockSwitches,
  onReply(reply) {
    HandlerResponseKestiRtc(reply.frame, reply.device);
    switching.onReply(reply);
  },
  trial: { screen: () => KEY_SCREEN_CALIB_KESTI_RTC },
  askState: KestiRtc.sendMqttGetInfoDeiceBle,
  bluetooth: clockSwitchBluetooth,
  askNetworks: (device) => sendCommand(device, KestiRtc.cmdGetListNearWifi(device)),
  timers: { ...loopingTimers, clock: switchClock },
  info: { ...switching.info, hasBluetoothButton: true },
};

const gatewaySwitches: DeviceFamily = {
  ...switching,
  name: 'gatewaySwitches',
  kinds: kinds.gatewaySwitches,
  knows: protectionKnown,
};

const gatewayShockSwitches: DeviceFamily = {
  ...gatewaySwitches,
  name: 'gatewayShockSwitches',
  kinds: kinds.gatewayShockSwitches,
  // Their gateway tells the rest of them in every round.
  askState: askForProtection,
  scenes: shockSwitchScenes,
};

const simSwitches: DeviceFamily = {
  ...switching,
  name: 'simSwitches',
  kinds: kinds.simSwitches,
  trial: {
    screen: ({ root_type }) =>
      root_type === ROOT_TYPE_SIM_SWITCH_V3 ? KEY_NAME_CALIB_SIM_SW : undefined,
  },
  reportFields: () => ['phone', 'mode', 'raise', 'faill', 'operator', 'net'],
  onReply(reply) {
    switching.onReply(reply);
    simTold(reply);
  },
  info: { sections: () => [switchRows, () => InfoDetailSimView] },
  timers: { ...switchTimers, loops: () => 'unconfirmed' },
};

const stairSwitches: DeviceFamily = {
  ...switching,
  name: 'stairSwitches',
  kinds: kinds.stairSwitches,
  timers: switchTimers,
};

const bathroomSwitches: DeviceFamily = {
  ...switching,
  name: 'bathroomSwitches',
  kinds: kinds.bathroomSwitches,
  onReply: ({ device, frame }) => void appStore.dispatch(handlerResponseSwitchWC(device, frame)),
};

export const switchFamilies: DeviceFamily[] = [
  wallSwitches,
  shockSwitches,
  switchInputs,
  clockSwitches,
  gatewaySwitches,
  gatewayShockSwitches,
  simSwitches,
  stairSwitches,
  bathroomSwitches,
];
