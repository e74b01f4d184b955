import { translate } from '../../app/texts/translate';
import { NotifyBanner } from '../../components/notices/NotifyBanner';
import { lockSdk } from '../../platform/lockSdk';

/**
 * Explains which functions are missing if the app was built without the lock platform's SDK. Only owners can manage the
 * lock.
 */
export const NoBluetooth = ({ isOwner = true }) =>
  lockSdk.isPresent ? null : (
    <NotifyBanner
      icon="bluetooth-off"
      text={translate(isOwner ? 'RIVOLock.noBluetooth' : 'RIVOLock.noBluetoothForGuest')}
    />
  );
