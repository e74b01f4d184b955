import { KEY_NAME_DOOR_RF } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { checkOnline } from '../../device/DeviceStatus';
import { familyOf, type RemovalWarning } from '../../device/family';

/** For the question whether to delete a door or gate, which may not forget its remotes. */
export const remotesWarning = (device: DeviceRecord): RemovalWarning => ({
  text: translate('entrance.keepsRemotes'),
  instead: familyOf(device.root_type)?.remotes && {
    text: translate('door.remotes'),
    onPress: () => RootNavigator.navigate(KEY_NAME_DOOR_RF, { deviceId: device.id }),
  },
  keepsAccess: !checkOnline(device),
});
