import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { ConfigSetupDeviceView } from '../../onboarding/naming/ConfigSetupDeviceView';

interface NewRemoteProps {
  route: { params: { remote: DeviceRecord } };
}

/** A new remote that sends through a fan gets its name and its room. */
export const StepConfigChildIrFanOem = ({ route: { params } }: NewRemoteProps) => (
  <ScreenFrame title={translate('remote.new')}>
    <ConfigSetupDeviceView
      isOnlyStep
      data={JSON.stringify([params.remote])}
      onFinish={() => RootNavigator.popToHome()}
    />
  </ScreenFrame>
);
