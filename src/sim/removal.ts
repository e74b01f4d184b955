import { KEY_NAME_LIST_PHONE_CONTROL_VIA_SMS } from '../app/constants/routes';
import { RootNavigator } from '../app/navigation/RootNavigator';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import type { RemovalWarning } from '../device/family/family';
import { checkOnline } from '../device/records/DeviceStatus';

/** For the question whether to delete a device with a SIM card, which may not forget the phones that control it. */
export const phonesWarning = (device: DeviceRecord): RemovalWarning => ({
  text: translate('sim.keepsPhones'),
  instead: {
    text: translate('sim.phoneListControlViaSms'),
    onPress: () =>
      RootNavigator.navigate(KEY_NAME_LIST_PHONE_CONTROL_VIA_SMS, { deviceId: device.id }),
  },
  keepsAccess: !checkOnline(device),
});
