import {
  ROOT_TYPE_BLIND,
  ROOT_TYPE_BLIND_V2,
  ROOT_TYPE_BLIND_V3,
  ROOT_TYPE_CURTAIN_CONTROLLER,
} from '../app/constants/kinds';
import { KEY_NAME_BLIND, KEY_NAME_LIST_ALARM } from '../app/constants/routes';
import { appStore } from '../app/store';
import { translate } from '../app/texts/translate';
import type { DeviceFamily } from '../device/family';
import { blindHasPercent, getBlindOpenText, getPercentReal } from './blinds/blind';
import { closeBlind, openBlind, stopBlind } from './blinds/commands';
import { handlerResponseBlind } from './blinds/replies';
import { SettingBlindView } from './blinds/SettingBlindView';
import { forgetPartner } from './blinds/settings';

const blinds: DeviceFamily = {
  name: 'blinds',
  kinds: [ROOT_TYPE_BLIND, ROOT_TYPE_BLIND_V2, ROOT_TYPE_BLIND_V3, ROOT_TYPE_CURTAIN_CONTROLLER],
  onReply: ({ device, frame }) => appStore.dispatch(handlerResponseBlind(device, frame)),
  screen: () => KEY_NAME_BLIND,
  control: (device, mode) =>
    ({ mode1: openBlind, mode2: stopBlind, mode3: closeBlind })[mode || 'mode2'](device),
  info: { sections: () => [() => SettingBlindView], timers: () => KEY_NAME_LIST_ALARM },
  removal: { afterwards: forgetPartner },
  tile: {
    canMove: () => true,
    isOn: ({ percent }) => getPercentReal(percent) > 0,
    statusText: ({ percent }) =>
      blindHasPercent(percent) ? getBlindOpenText(percent) : translate('online'),
  },
};

export const gateFamilies: DeviceFamily[] = [blinds];
