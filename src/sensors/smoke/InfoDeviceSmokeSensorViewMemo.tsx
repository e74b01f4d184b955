import { useState } from 'react';
import { FlagGlobalSensorWithoutHS } from '../../app/flags';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { useBluetoothNew } from '../../bluetooth/useBluetooth';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { ModalTextInput } from '../../components/ModalTextInput';
import { checkOnline } from '../../device/DeviceStatus';
import { extraOf } from '../../device/extraOf';
import type { InfoSectionProps } from '../../device/family';
import { LanCmd } from '../../device/frames/LanCmd';
import { SmokeCmd } from '../../device/frames/SensorCmd';
import { maySet } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { NotifyRow } from '../parts/NotifyRow';
import { AddressRow, BatteryRow } from '../parts/SensorRows';
import { tellSetting } from '../tell';

/** What a smoke sensor sees, and how it warns. */
export function InfoDeviceSmokeSensorViewMemo({ device }: InfoSectionProps) {
  const isAlone = !!extraOf(device).noHS;
  return (
    <>
      <SmokeRow device={device} />
      <BatteryRow device={device} />
      {isAlone ? <SettingsOverBluetooth device={device} /> : <Settings device={device} />}
      <NotifyRow device={device} title="smokeSensor.notify" />
      {isAlone ? null : <AddressRow device={device} />}
      <HistoryRow device={device} />
    </>
  );
}

interface RowProps {
  device: DeviceRecord;
}

/** Smoke shows although the sensor has gone offline since. */
function SmokeRow({ device }: RowProps) {
  const palette = useTheme();
  const isSmoke = equalVal(device.warning, SmokeCmd.JSON_SMOKE_SENSOR_VAL_DANGER);
  const state = isSmoke
    ? 'smokeSensor.smoke'
    : checkOnline(device)
      ? 'smokeSensor.noSmoke'
      : 'lostConnect';
  return (
    <InfoRow
      icon="smoke-detector-variant"
      title="smokeSensor.status"
      sub={translate(state)}
      styleSubContent={{ color: state === 'smokeSensor.noSmoke' ? palette.main : palette.red }}
    />
  );
}

/** The phone speaks to a sensor without a gateway itself: it links it when somebody wants to set something. */
function SettingsOverBluetooth({ device }: RowProps) {
  const { isConnected, isProcessing, startScan } = useBluetoothNew(device, false, 0);
  const mayTell = () => {
    if (!maySet(device)) return false;
    if (isConnected) return true;
    if (!isProcessing) {
      // The search tells the person when it has not found the sensor.
      FlagGlobalSensorWithoutHS.isClickThreshold = true;
      startScan();
    }
    return false;
  };
  return (
    <>
      {isConnected ? null : (
        <InfoRow
          icon="bluetooth"
          title="smokeSensor.connect"
          sub={translate(isProcessing ? 'tile.connecting' : 'smokeSensor.connectHint')}
          isBusy={isProcessing}
          onPress={mayTell}
        />
      )}
      <Settings device={device} mayTell={mayTell} />
    </>
  );
}

interface SettingsProps extends RowProps {
  mayTell?: () => boolean;
}

// The least and the greatest reading at which a sensor can ring.
const LEAST = 30;
const MOST = 1024;

function Settings({ device, mayTell = () => maySet(device) }: SettingsProps) {
  const [isStopping, setStopping] = useState(false);
  const [isOpen, setOpen] = useState(false);
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState('');
  const isAlone = !!extraOf(device).noHS;
  const road = isAlone ? { send: sendCommand } : {};

  const stopSiren = async () => {
    if (!mayTell()) return;
    setStopping(true);
    await tellSetting(device, SmokeCmd.cmdSendStopRingMos(device), road);
    setStopping(false);
  };
  const save = async (text: string) => {
    const threshold = Number.parseInt(text, 10);
    if (!(threshold >= LEAST && threshold <= MOST))
      return setError(translate('coefficientRange', { min: LEAST, max: MOST }));
    setError('');
    setSaving(true);
    const command = isAlone
      ? SmokeCmd.getCmdSetThresholdSensor(threshold)
      : LanCmd.cmdSetThreshold(device, threshold, currentUser()?.id ?? 0);
    const isDone = await tellSetting(device, command, road);
    setSaving(false);
    if (isDone) setOpen(false);
  };
  const open = () => {
    if (!mayTell()) return;
    setError('');
    setOpen(true);
  };
  const { threshold = '' } = device;
  return (
    <>
      <InfoRow
        icon="volume-off"
        title="smokeSensor.turnOffBell"
        isBusy={isStopping}
        onPress={stopSiren}
      />
      <InfoRow
        icon="tune-variant"
        title="smokeSensor.threshold"
        sub={`${threshold}`}
        onPress={open}
      />
      <ModalTextInput
        isVisible={isOpen}
        title={translate('smokeSensor.threshold')}
        inputLabel={translate('smokeSensor.thresholdHint', { min: LEAST, max: MOST })}
        text={`${threshold}`}
        yesText={translate('save')}
        isLoading={isSaving}
        errMessage={error}
        keepTextAfterSubmit
        TextInputViewProps={{ keyboardType: 'number-pad' }}
        onHind={() => setOpen(false)}
        onSubmit={save}
      />
    </>
  );
}
