import { ROOT_TYPE_RADA_WC } from '../../app/constants/kinds';
import { isSameMac } from '../../device/bleRemotes';
import { FunctionCustom } from '../../device/FunctionCustom';
import { bluetoothMacOf } from '../../device/radars';
import { isRemoved, type LinkStore } from '../../links/removal';
import { RadaWcCmd } from './RadaWcCmd';

/** The radars that control bathroom controllers. */
export const bathroomRadars: LinkStore = {
  name: 'bathroomRadars',
  holdersOf: ({ root_type }, all) =>
    FunctionCustom.isTypeRada(root_type)
      ? all.filter((device) => device.root_type === ROOT_TYPE_RADA_WC)
      : [],
  isKnown: ({ linkedSensorMac }, radar) =>
    !!linkedSensorMac && isSameMac(linkedSensorMac, bluetoothMacOf(radar)),
  request: ({ root_type }) => RadaWcCmd.getLinkWithRadaWC(root_type),
  deletions: ({ root_type }, removed, { mac }) =>
    isRemoved(removed, mac) ? [RadaWcCmd.deleteLinkWithRadaWC(root_type)] : [],
};
