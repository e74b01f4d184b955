import { useEffect, useState } from 'react';
import { ROOT_TYPE_RF_SMOKE } from '../../app/constants/kinds';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { InfoRow } from '../../components/InfoRow';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import type { InfoSectionProps } from '../../device/family';
import { getDeviceById } from '../../device/lookup';
import { mayTellSetting } from '../../device/maySet';
import { isRfChildSupportSettingSoundLed } from './serials';
import { askSound, setSound } from './sound';
import { getValueVolume, LEVELS } from './volume';

/** What a radio device tells through its hub, and how the hub sounds for it. */
export const SettingRfHubChildScreen = ({ device, refreshes }: InfoSectionProps) => (
  <>
    <StatusRows device={device} />
    {isRfChildSupportSettingSoundLed(device.root_type) ? (
      <SoundRows device={device} refreshes={refreshes} />
    ) : null}
  </>
);

function StatusRows({ device }: { device: DeviceRecord }) {
  const palette = useTheme();
  const isSmoke = equalVal(device.smoke, 1);
  const isLow = equalVal(device.vlow, 1);
  return (
    <>
      {device.root_type === ROOT_TYPE_RF_SMOKE ? (
        <InfoRow
          icon="smoke-detector-variant"
          title="smokeSensor.status"
          sub={translate(isSmoke ? 'RFcenter.smokeDetection' : 'RFcenter.noSmokeDetected')}
          styleSubContent={{ color: isSmoke ? palette.red : palette.textHind }}
        />
      ) : null}
      <InfoRow
        icon={isLow ? 'battery-20' : 'battery'}
        iconColor={isLow ? palette.red : palette.main}
        title="sensorCommon.battery"
        sub={translate(isLow ? 'sensorCommon.lowBattery' : 'sensorCommon.goodBattery')}
        styleSubContent={{ color: isLow ? palette.red : palette.main }}
      />
    </>
  );
}

/** 0 for none */
const SOUNDS = Array.from({ length: 25 }, (_, sound) => sound);
/** from here on they are sirens */
const FIRST_SIREN = 17;

function getNameSound(sound: number): string {
  if (sound === 0) return translate('off');
  const kind = translate(sound < FIRST_SIREN ? 'alertSound' : 'alertWarningSound');
  return `${kind} ${translate('number')} ${sound}`;
}

/**
 * Every change sends all three values. Until the hub has told them, none can be changed: an SOS button
 * would fall silent with the flashing of its light.
 */
function SoundRows({ device, refreshes }: InfoSectionProps) {
  const { id, rf_setting: setting } = device;
  const [isSaving, setSaving] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const record = getDeviceById(id);
    if (record) askSound(record);
  }, [id, refreshes]);

  const mayChange = () => !!setting && !isSaving && mayTellSetting(device);
  const change = async (changes: Parameters<typeof setSound>[1]) => {
    setSaving(true);
    await setSound(device, changes);
    setSaving(false);
  };
  const unknown = translate('RFcenter.notTold');
  return (
    <>
      <SettingSwitch
        icon="led-on"
        text={translate('flashing')}
        sub={setting ? undefined : unknown}
        value={equalVal(setting?.led, 1)}
        mayChange={mayChange}
        onChange={(isOn) => change({ led: isOn ? 1 : 0 })}
      />
      <SettingChoice
        icon="volume-high"
        text={translate('volume')}
        sub={setting ? translate(getValueVolume(setting.volume)?.text ?? 'off') : unknown}
        choices={LEVELS.map((value) => ({
          value,
          text: translate(getValueVolume(value)?.text ?? 'off'),
        }))}
        mayChange={mayChange}
        isSaving={isSaving}
        onChoose={(level) => change({ rawVolume: getValueVolume(level)?.value })}
      />
      <SettingChoice
        icon="music-note"
        text={translate('alertSound')}
        sub={setting ? getNameSound(Number(setting.music)) : unknown}
        choices={SOUNDS.map((value) => ({ value, text: getNameSound(value) }))}
        mayChange={mayChange}
        isSaving={isSaving}
        onChoose={(music) => change({ music })}
      />
    </>
  );
}
