import { useState } from 'react';
import { equalVal } from '../../app/helpers/values';
import { translate } from '../../app/texts/translate';
import { HistoryRow } from '../../components/HistoryRow';
import { InfoRow } from '../../components/InfoRow';
import { ModalDelayMos } from '../../components/pickers/ModalDelayMos';
import { checkOnline } from '../../device/DeviceStatus';
import type { InfoSectionProps } from '../../device/family';
import { MosCmd } from '../../device/frames/SensorCmd';
import { mayTellSetting } from '../../device/maySet';
import { AddressRow, BatteryRow, StateRow } from '../parts/SensorRows';
import { tellSetting } from '../tell';
import { ModalPickerBrightness } from './ModalPickerBrightness';

/** What a motion sensor sees, and when it counts. */
export function InfoDeviceMosViewMemo({ device }: InfoSectionProps) {
  const hasSeen = equalVal(device.valueSensor, MosCmd.MOTION_DETECTION);
  const isDark = equalVal(device.mode, MosCmd.MODE_DARK);
  return (
    <>
      <StateRow
        device={device}
        icon="motion-sensor"
        title="mosSensor.status"
        state={hasSeen ? 'mosSensor.motion' : 'mosSensor.noMotion'}
      />
      <StateRow
        device={device}
        icon="theme-light-dark"
        title="mosSensor.mode"
        state={isDark ? 'mosSensor.modeDark' : 'mosSensor.modeLight'}
      />
      <BatteryRow device={device} />
      <BrightnessRow device={device} />
      <DelayRow device={device} />
      <AddressRow device={device} />
      <HistoryRow device={device} />
    </>
  );
}

type RowProps = Pick<InfoSectionProps, 'device'>;

function BrightnessRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <InfoRow
        icon="brightness-6"
        title="mosSensor.selectBrightness"
        onPress={() => mayTellSetting(device) && setOpen(true)}
      />
      <ModalPickerBrightness
        isVisible={isOpen}
        onHind={() => setOpen(false)}
        value={Number(device.pcnLux) || 0}
        onSubmit={(pcnLux) => tellSetting(device, MosCmd.cmdSetPercentBrightness(device, pcnLux))}
      />
    </>
  );
}

function DelayRow({ device }: RowProps) {
  const [isOpen, setOpen] = useState(false);
  const { timeDelaySensor: delay } = device;
  const known = delay === undefined ? undefined : `${delay}(s)`;
  return (
    <>
      <InfoRow
        icon="timer-outline"
        title="mosSensor.settingSensorDelay"
        sub={checkOnline(device) ? known : translate('lostConnect')}
        onPress={() => mayTellSetting(device) && setOpen(true)}
      />
      <ModalDelayMos
        isVisible={isOpen}
        onHind={() => setOpen(false)}
        value={delay}
        onSubmit={(seconds) => tellSetting(device, MosCmd.cmdSetDelaySensorMos(device, seconds))}
      />
    </>
  );
}
