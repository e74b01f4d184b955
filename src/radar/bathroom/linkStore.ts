import { ROOT_TYPE_RADA_WC } from '../../app/constants/kinds';
import type { DeviceRecord } from '../../app/records';
import { FunctionCustom } from '../../device/kinds/FunctionCustom';
import { isSameMac } from '../../device/records/bluetoothRemotes';
import { bluetoothMacOf } from '../../device/records/radars';
import { hasValue } from '../../device/settings/change';
import { isRemoved, type LinkStore } from '../../links/removal';
import { RadaWcCmd } from './RadaWcCmd';

const linkRequest = ({ root_type }: DeviceRecord) => RadaWcCmd.getLinkWithRadaWC(root_type);

/** Asks a controller for its link with a radar, because the reply to a change may have been lost. */
export const hasLink = (
  controller: DeviceRecord,
  isAsWanted: (controller: DeviceRecord) => boolean,
) => hasValue(controller, { requestCommand: linkRequest, read: isAsWanted }, true);

/** The radars that control bathroom controllers. */
export const bathroomRadars: LinkStore = {
  name: 'bathroomRadars',
  holdersOf: ({ root_type }, all) =>
    FunctionCustom.isTypeRada(root_type)
      ? all.filter((device) => device.root_type === ROOT_TYPE_RADA_WC)
      : [],
  isKnown: ({ linkedSensorMac }, radar) =>
    !!linkedSensorMac && isSameMac(linkedSensorMac, bluetoothMacOf(radar)),
  request: linkRequest,
  deletions: ({ root_type }, removed, { mac }) =>
    isRemoved(removed, mac) ? [RadaWcCmd.deleteLinkWithRadaWC(root_type)] : [],
};
