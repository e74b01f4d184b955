import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { SvgRegistry } from '../../components/pictures/SvgRegistry';
import { floatPicture } from '../../components/tiles/floats';
import type { DeviceFamily } from '../../device/family';
import { isSwitchTurnOn, switchCorner } from '../../device/state';
import { turnDevice } from '../../device/turn';
import { SwitchSettings } from '../../switches/settings/SwitchSettings';
import * as kinds from '../kinds';
import { InfoDeviceBuoyViewMemo } from './InfoDeviceBuoyViewMemo';
import { handlerResponseBuoy } from './replies';
import { pumpScenes } from './scenes';
import { pumpTimers } from './timers';

/** The floats decide when it pumps. */
const isAutomatic = ({ buoyState }: DeviceRecord) => equalVal(buoyState, 1);

export const pumps: DeviceFamily = {
  name: 'pumps',
  kinds: kinds.pumps,
  onReply: ({ device, frame }) => appStore.dispatch(handlerResponseBuoy(frame, device)),
  control: (device) => turnDevice(device, !isSwitchTurnOn(device)),
  tile: {
    isOn: isSwitchTurnOn,
    corner: (device) =>
      isAutomatic(device)
        ? { drawing: SvgRegistry.CTTB.autoBuoy, label: translate('tile.auto') }
        : switchCorner(device),
    // Below 0 stands for a pump that has not told its level yet.
    marks: (device) =>
      isAutomatic(device) && Number(device.p1) >= 0
        ? [
            {
              drawing: floatPicture(device.p1),
              label: translate('tile.waterLevel', { level: device.p1 }),
            },
          ]
        : [],
  },
  info: { sections: () => [() => InfoDeviceBuoyViewMemo, () => SwitchSettings] },
  timers: pumpTimers,
  scenes: pumpScenes,
};
