import { useIsFocused } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { KEY_AC_TEMPERATURE_LIMITS, KEY_AC_TIME_LIMITS } from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { ModalAction } from '../../components/dialogs/ModalAction';
import { InfoRow } from '../../components/rows/InfoRow';
import type { InfoSectionProps } from '../../device/family';
import { maySet } from '../../device/maySet';
import type { DeviceScreen } from '../../device/screens';
import { abilitiesOf } from '../airConditioner';
import { fixedRangeOf, loadHours, setFixedRange, tempLimitsOf } from '../limits';
import { useChanging } from './LimitList';
import { problemOfRange, TemperatureInputs } from './TemperatureInputs';

/** What an air-conditioner may be set to, and when. */
export function SettingAcScreen({ device, refreshes }: InfoSectionProps) {
  const [isOpen, setOpen] = useState(false);
  const hours = useAppSelector(({ ir }) => ir.acHours[device.id]);
  const range = fixedRangeOf(device);

  const { id } = device;
  const isFocused = useIsFocused();
  // biome-ignore lint/correctness/useExhaustiveDependencies: loaded again whenever the page is refreshed
  useEffect(() => {
    if (!isFocused) return;
    loadHours(id).catch(flashMessageShowError);
  }, [id, refreshes, isFocused]);

  const open = (route: DeviceScreen) => () => {
    if (maySet(device)) RootNavigator.navigate(route, { deviceId: device.id });
  };
  const countOf = (limits: readonly unknown[] | undefined) => {
    if (!limits) return '--';
    return limits.length > 0
      ? translate('air.count', { count: limits.length })
      : translate('air.none');
  };
  return (
    <>
      <InfoRow
        icon="thermometer-lines"
        title="setTempLimit"
        sub={range ? `Min ${range.temp_min}°C, Max ${range.temp_max}°C` : translate('noTempLimit')}
        onPress={() => maySet(device) && setOpen(true)}
      />
      <InfoRow
        icon="clock-time-four-outline"
        title="air.hours"
        sub={countOf(hours)}
        onPress={open(KEY_AC_TIME_LIMITS)}
      />
      <InfoRow
        icon="thermometer"
        title="tempAndTimeLimitTitle"
        sub={countOf(tempLimitsOf(device))}
        onPress={open(KEY_AC_TEMPERATURE_LIMITS)}
      />
      <ShowSettingTempAC device={device} isVisible={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

interface ShowSettingTempACProps {
  device: DeviceRecord;
  isVisible: boolean;
  onClose: () => void;
}

/** Asks for the lowest and the highest temperature that may be set. */
function ShowSettingTempAC({ device, isVisible, onClose }: ShowSettingTempACProps) {
  const { tempMin, tempMax } = abilitiesOf(device);
  const known = fixedRangeOf(device) ?? { temp_min: '', temp_max: '' };
  const [range, setRange] = useState(known);
  const [wasVisible, setWasVisible] = useState(isVisible);
  const run = useChanging();
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    setRange(known);
  }
  const save = () => {
    Keyboard.dismiss();
    const wanted = { temp_min: `${range.temp_min}`.trim(), temp_max: `${range.temp_max}`.trim() };
    const problem = problemOfRange(wanted, tempMin, tempMax);
    if (problem) return flashMessageShowWarning(problem);
    void run(() => setFixedRange(device, wanted).then(onClose));
  };
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('setTempLimit')}
      yesText={translate('save')}
      onYes={save}
      onHind={onClose}
    >
      <TemperatureInputs value={range} onChange={setRange} />
    </ModalAction>
  );
}
