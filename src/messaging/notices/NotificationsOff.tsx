import { useEffect, useState } from 'react';
import { openDetailApp } from '../../app/messages/permissions';
import { useIsAppActive } from '../../app/phone/useIsAppActive';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { NotifyBanner } from '../../components/notices/NotifyBanner';
import { ignoreFailure } from '../../platform/ignoreFailure';
import { push } from '../../platform/push';

/** Says that the phone hides the app's notifications, including alarms. A tap opens the phone's settings. */
export function NotificationsOff() {
  const [isAllowed, setAllowed] = useState(true);
  const isAppActive = useIsAppActive();
  useEffect(() => {
    if (isAppActive) push.isAllowed().then(setAllowed, ignoreFailure);
  }, [isAppActive]);
  if (isAllowed) return null;
  return (
    <NotifyBanner
      icon="bell-off-outline"
      text={translate('permission.notifyDescription')}
      onPress={openDetailApp}
      style={{ marginHorizontal: space.l, marginVertical: space.s }}
    />
  );
}
