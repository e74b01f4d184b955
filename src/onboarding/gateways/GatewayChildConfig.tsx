import { useEffect, useEffectEvent } from 'react';
import { confirm } from '../../app/alert';
import { FlagGlobalSensorWithoutHS } from '../../app/flags';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import {
  type GatewayProcessState,
  resetGatewayReducer,
  STEP_1_SEND_INFO,
  STEP_2_SAVE_SEVER,
  STEP_3_SAVE_OKE,
  setErrorGatewayConfig,
} from '../../device/lan/slices';
import { ConfigView } from '../common/ConfigView';
import { RESULT } from '../common/finishOnboarding';
import { CONFIGURE, complete, failStep, getConfigStatusInit, reach, SEARCH } from '../common/steps';
import { useClose } from '../common/useClose';
import { ConfigSetupDeviceView } from '../naming/ConfigSetupDeviceView';
import { saveChildAgain } from './childSetup';
import { beginAgain, type ChildConfigParams, endJoining } from './joining';

const { dispatch, getState } = appStore;

/** ms for each step */
const PATIENCE = 15_000;

/** Until a device has been given its keys, it is still looked for; one that joins no gateway is asked first. */
function stepOf({ stepConfigChild, dataConfig }: GatewayProcessState) {
  const isAsked = FlagGlobalSensorWithoutHS.deviceSensorWithOutHSConfig;
  if (isAsked && stepConfigChild === STEP_2_SAVE_SEVER) return CONFIGURE;
  return stepConfigChild > STEP_1_SEND_INFO ? stepConfigChild : dataConfig ? CONFIGURE : SEARCH;
}

function statusOf(progress: GatewayProcessState, search?: string) {
  const step = stepOf(progress);
  const status = reach(getConfigStatusInit(), step, step === SEARCH ? search : undefined);
  // What is saved after all has not failed.
  if (step === STEP_3_SAVE_OKE) return complete(status);
  return progress.error ? failStep(status, progress.error) : status;
}

interface GatewayChildConfigProps {
  route: { params?: ChildConfigParams };
}

/** How a device joins a gateway's network, or learns to work without one; then it gets its names. */
export function GatewayChildConfig({ route }: GatewayChildConfigProps) {
  const { isConfigNew, isFromGateway } = route.params ?? {};
  const progress = useAppSelector(({ gatewayProcess }) => gatewayProcess);
  const { devices, error } = progress;
  const step = stepOf(progress);
  const close = useClose(isFromGateway ? 1 : isConfigNew ? 3 : 2);

  useEffect(
    () => () => {
      endJoining();
      dispatch(resetGatewayReducer());
      FlagGlobalSensorWithoutHS.deviceSensorWithOutHSConfig = false;
    },
    [],
  );

  const isRestored = step === STEP_3_SAVE_OKE && devices.length === 0;
  const leave = useEffectEvent(close);
  useEffect(() => {
    if ((error && !isRestored) || devices.length > 0) return;
    const act = () =>
      isRestored
        ? leave()
        : dispatch(
            setErrorGatewayConfig(
              translate(
                step === SEARCH && !isConfigNew ? 'gateway.noDeviceAsks' : 'config.timeout',
              ),
              'Error Code: TIMEOUT',
            ),
          );
    const timer = setTimeout(act, isRestored ? RESULT : PATIENCE);
    return () => clearTimeout(timer);
  }, [step, error, devices, isRestored, isConfigNew]);

  /** The gateway may have heard more than one new device. */
  async function goOn() {
    const isMore = !isConfigNew && getState().gatewayProcess.numberDevicesPendingConfig > 0;
    const isWanted =
      isMore &&
      (await confirm({
        title: translate('gateway.titlePendingConfig'),
        message: translate('gateway.addNextToo'),
        ok: translate('gateway.addNext'),
        cancel: translate('done'),
      }));
    if (isWanted) beginAgain();
    else close();
  }
  return (
    <ScreenFrame title={translate('configDevice')}>
      {devices.length > 0 ? (
        <ConfigSetupDeviceView data={JSON.stringify(devices)} onFinish={goOn} />
      ) : (
        <ConfigView
          status={statusOf(progress, isConfigNew ? undefined : translate('gateway.awaitsDevice'))}
          onSubmit={() => saveChildAgain() || beginAgain()}
        />
      )}
    </ScreenFrame>
  );
}
