import { equalVal } from '../../app/helpers/values';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { useBluetoothNew } from '../../bluetooth/useBluetooth';
import { DeviceSettings } from '../../components/devices/DeviceSettings';
import { HistoryRow } from '../../components/devices/HistoryRow';
import { AddressRow, BatteryRow } from '../../components/devices/SensorRows';
import { InfoRow } from '../../components/rows/InfoRow';
import { checkOnline } from '../../device/DeviceStatus';
import type { InfoSectionProps, SettingRow } from '../../device/family';
import { SmokeCmd } from '../../device/frames/SensorCmd';
import { maySet } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { notifySetting } from '../../device/notify';
import { silencing, threshold } from './settings';

/** Smoke shows although the sensor has gone offline since. */
function SmokeRow({ device }: InfoSectionProps) {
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
function SettingsOverBluetooth({ device, refreshes }: InfoSectionProps) {
  const { isConnected, isProcessing, startScan } = useBluetoothNew(device, false, 0);
  const right = () => {
    if (!maySet(device)) return false;
    if (isConnected) return true;
    if (!isProcessing) startScan();
    return false;
  };
  const overBluetooth = { right, answer: { send: sendCommand } };
  return (
    <>
      {isConnected ? null : (
        <InfoRow
          icon="bluetooth"
          title="smokeSensor.connect"
          sub={translate(isProcessing ? 'tile.connecting' : 'smokeSensor.connectHint')}
          isBusy={isProcessing}
          onPress={right}
        />
      )}
      <DeviceSettings
        device={device}
        refreshes={refreshes}
        rows={[
          { ...silencing, ...overBluetooth },
          { ...threshold, ...overBluetooth },
        ]}
      />
    </>
  );
}

const notice = notifySetting('smokeSensor.notify');

/** What a smoke sensor sees, and how it warns. */
export const smokeRows: SettingRow[] = [
  SmokeRow,
  BatteryRow,
  silencing,
  threshold,
  notice,
  AddressRow,
  HistoryRow,
];
/** The same for one without a gateway. */
export const loneSmokeRows: SettingRow[] = [
  SmokeRow,
  BatteryRow,
  SettingsOverBluetooth,
  notice,
  HistoryRow,
];
