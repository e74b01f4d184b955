import { useCallback, useEffect, useState } from 'react';
import { useGoBack } from '../../app/navigation/useGoBack';
import { translate } from '../../app/texts/translate';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { getDeviceTypeName } from '../../device/kinds/names';
import { ConfigView } from '../../onboarding/common/ConfigView';
import { useRun } from '../../onboarding/common/useRun';
import { ConfigSetupDeviceView } from '../../onboarding/naming/ConfigSetupDeviceView';
import { useAnnounceOnLeaving } from '../../onboarding/naming/useAnnounceOnLeaving';
import { BluetoothConfigLogicSlock } from './BluetoothConfigLogicSlock';
import { ViewGetListPassOnlyOne } from './ViewGetListPassOnlyOne';

interface BluetoothConfigSlockProps {
  route: { params: { device: ScannedDevice } };
}

/** Sets up a nearby lock. */
export function BluetoothConfigSlock({ route }: BluetoothConfigSlockProps) {
  const { device } = route.params;
  const run = useRun();
  const close = useGoBack(2);
  const [hasCodes, setHasCodes] = useState(false);
  const [logic] = useState(() => new BluetoothConfigLogicSlock(device, run, close));
  useEffect(() => {
    logic.connectDevice();
    return () => logic.stop();
  }, [logic]);

  useAnnounceOnLeaving(run.records, hasCodes);

  const goOn = useCallback(() => setHasCodes(true), []);
  const page = () => {
    if (run.records.length === 0) return <ConfigView status={run.status} onSubmit={run.retry} />;
    if (!hasCodes)
      return (
        <ViewGetListPassOnlyOne
          rootId={device.name}
          requestCodes={logic.requestCodes}
          onNext={goOn}
        />
      );
    return <ConfigSetupDeviceView data={JSON.stringify(run.records)} onFinish={close} />;
  };
  return (
    <ScreenFrame title={getDeviceTypeName(device) || translate('configDevice')}>
      {page()}
    </ScreenFrame>
  );
}
