import { ROOT_TYPE_RADA } from '../app/constants/kinds';
import { KEY_INFO_DEVICE } from '../app/constants/routes';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import { withRelay } from '../components/tiles/kindTiles';
import { extraOf } from '../device/extraOf';
import type { DeviceFamily } from '../device/family';
import { isSwitchTurnOn } from '../device/state';
import { turnDevice } from '../device/turn';
import { motionSensorScenes } from '../sensors/scenes';
import { switchScenes } from '../switches/scenes';
import { SwitchSettings } from '../switches/settings/SwitchSettings';
import { loopingTimers } from '../switches/timers';
import { InfoDeviceRadaViewMemo } from './presence/InfoDeviceRadaViewMemo';
import { handlerResponseRada } from './presence/replies';
import { radarTimers } from './presence/timers';

/** The radar itself; its relay is a record of its own. */
const isRadarItself = ({ type }: DeviceRecord) => type === ROOT_TYPE_RADA;

const presenceRadars: DeviceFamily = {
  name: 'presenceRadars',
  kinds: [ROOT_TYPE_RADA],
  onReply: ({ frame, device, devices }) =>
    appStore.dispatch(handlerResponseRada(frame, device, devices)),
  screen: (device) => (isRadarItself(device) ? KEY_INFO_DEVICE : undefined),
  control: (relay) => turnDevice(relay, !isSwitchTurnOn(relay)),
  tile: {
    ...withRelay,
    isOn: isSwitchTurnOn,
    statusText: (device) =>
      isRadarItself(device)
        ? translate(isSwitchTurnOn(device) ? 'rada.hasPerson' : 'rada.nobody')
        : undefined,
    notice: (device) =>
      isRadarItself(device) && !extraOf(device).env
        ? translate('rada.environmentNotTaken')
        : undefined,
  },
  info: {
    sections: (device) => [() => (isRadarItself(device) ? InfoDeviceRadaViewMemo : SwitchSettings)],
  },
  timers: (device) => (isRadarItself(device) ? radarTimers : loopingTimers),
  scenes: (device) => (isRadarItself(device) ? motionSensorScenes : switchScenes),
};

export const radarFamilies: DeviceFamily[] = [presenceRadars];
