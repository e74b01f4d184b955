import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { LoadingView } from '../../components/LoadingView';
import { type ConfigErrorInfo, shownError } from '../../device/helpers/configErrors';
import { isUserAdmin } from '../../device/rights';
import { network } from '../../platform/network';
import type { NetworkState } from '../../platform/network/types';
import { ConfigBoxView } from './ConfigBoxView';
import { deviceDetail, ErrorDetails, errorDetail } from './ErrorDetails';
import { pictures } from './pictures';
import { checkCurrentWifi } from './wifi';

interface ConfigAPErrorScreenProps {
  errorParam: ConfigErrorInfo;
  /** Saves the device once more. */
  onSaveDataAgainParam?: () => Promise<void> | void;
}

/**
 * The error page of a road that leaves the home network. The device is saved by itself as soon as the phone
 * is back there.
 */
export function ConfigAPErrorScreen(props: ConfigAPErrorScreenProps) {
  const { errorParam, onSaveDataAgainParam: saveAgain } = props;
  const { code, message, id } = shownError(errorParam);
  const [isBusy, setBusy] = useState(false);
  const isRunning = useRef(false);

  async function retry() {
    if (!saveAgain || isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    await saveAgain();
    isRunning.current = false;
    setBusy(false);
  }
  const follow = useEffectEvent((state: NetworkState) => {
    if (checkCurrentWifi(state)) retry();
  });
  useEffect(() => network.onChange(follow), []);

  return (
    <ConfigBoxView
      picture={pictures.failed}
      title={message}
      isError
      actions={
        isBusy
          ? []
          : [
              { text: translate('back'), onPress: () => RootNavigator.pop(2), isSecond: true },
              ...(saveAgain ? [{ text: translate('retry'), onPress: retry }] : []),
            ]
      }
    >
      {isBusy ? <LoadingView /> : null}
      <ErrorDetails
        details={[errorDetail(code), ...(isUserAdmin(currentUser()) ? [deviceDetail(id)] : [])]}
      />
    </ConfigBoxView>
  );
}
