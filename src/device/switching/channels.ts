import { appStore } from '../../app/store';
import { type DeviceFamily, none } from '../family';
import { isSwitchTurnOn, switchCorner } from '../state';
import { turnDevice } from '../turn';
import { handlerResponseSwitch } from './replies';
import { switchScenes } from './scenes';
import { loopingTimers } from './timers';

/** What all that switches channels has in common: a tap brings the channel to its other state. */
export const channels = {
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
    'links',
    'trial',
  ),
  onReply: ({ device, frame }) => void appStore.dispatch(handlerResponseSwitch(device, frame)),
  control: (device) => turnDevice(device, !isSwitchTurnOn(device)),
  tile: { isOn: isSwitchTurnOn, corner: switchCorner },
  timers: loopingTimers,
  scenes: switchScenes,
} satisfies Partial<DeviceFamily>;
