import { translate } from '../../app/texts/translate';
import { NotifyBanner } from '../../components/notices/NotifyBanner';
import { lockSdk } from '../../platform/lockSdk';

/** Says what cannot be done with these locks in an app that was built without their maker's SDK. */
export const NoBluetooth = () =>
  lockSdk.isPresent ? null : (
    <NotifyBanner icon="bluetooth-off" text={translate('RIVOLock.noBluetooth')} />
  );
