import { useEffect, useState } from 'react';
import { View } from 'react-native';
import {
  TYPE_LED_BOTH_DLED,
  TYPE_LED_WHITE_DLED,
  TYPE_LED_YELLOW_DLED,
} from '../../app/constants/lighting';
import { vibrateRun } from '../../app/helpers/phone';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { ChoiceRow } from '../../components/ChoiceRow';
import { CustomSlider } from '../../components/CustomSlider';
import { IconView } from '../../components/IconView';
import { InfoRow } from '../../components/InfoRow';
import { ModalAction } from '../../components/ModalAction';
import { TextView } from '../../components/TextView';
import { checkOnline } from '../../device/DeviceStatus';
import type { InfoSectionProps } from '../../device/family';
import { getDeviceById } from '../../device/lookup';
import { mayTellSetting } from '../../device/maySet';
import { sendCommand } from '../../device/mqtt/send';
import { askLight, tellDevice } from '../commands';
import { DLedCmd } from '../DLedCmd';
import { commandRootOf, indexOfLamp } from '../ledNetwork';

interface Choice {
  id: number;
  text: TextKey;
  hint: TextKey;
  icon: string;
}

interface Setting {
  /** field of the lamp */
  field: 'typeLed' | 'swap' | 'fadeTime';
  icon: string;
  text: TextKey;
  choices?: Choice[];
  command: (value: number, isAll: boolean, index: Numeric, root: DeviceRecord) => string;
}

const settings: Setting[] = [
  {
    field: 'typeLed',
    icon: 'lightbulb-on-outline',
    text: 'DriverLed.titleSelectLed',
    choices: [
      {
        id: TYPE_LED_BOTH_DLED,
        text: 'DriverLed.typeBoth',
        hint: 'DriverLed.selectBothLed',
        icon: 'circle-half-full',
      },
      {
        id: TYPE_LED_WHITE_DLED,
        text: 'DriverLed.typeWhite',
        hint: 'DriverLed.selectWhite',
        icon: 'circle-outline',
      },
      {
        id: TYPE_LED_YELLOW_DLED,
        text: 'DriverLed.typeWarm',
        hint: 'DriverLed.selectWarmth',
        icon: 'circle',
      },
    ],
    command: DLedCmd.getCmdSetTypeDLed,
  },
  {
    field: 'swap',
    icon: 'swap-horizontal',
    text: 'DriverLed.titleSelectReverseLed',
    choices: [
      {
        id: DLedCmd.DEFAULT_DLED_NOT_REVERSE,
        text: 'DriverLed.notReversed',
        hint: 'DriverLed.selectNotReverse',
        icon: 'arrow-right',
      },
      {
        id: DLedCmd.DEFAULT_DLED_IS_REVERSE,
        text: 'DriverLed.reversed',
        hint: 'DriverLed.selectReverse',
        icon: 'swap-horizontal',
      },
    ],
    command: DLedCmd.getCmdSetReverseDLed,
  },
  {
    field: 'fadeTime',
    icon: 'timer-sand',
    text: 'DriverLed.fadeTimeLed',
    command: (step, isAll, index, root) =>
      DLedCmd.getCmdSetFadeTime(root, step, isAll ? DLedCmd.ALL_LAMPS : index),
  },
];

/** The time that a lamp takes to change its light, by the steps of the DALI standard. */
const fadeTimes = '0.7s 1s 1.4s 2s 2.8s 4s 5.6s 8s 11.3s 16s 22.6s 32s 45.2s 64s 90.5s'.split(' ');
const nameOfFade = (step: number) => fadeTimes[step - 1] ?? translate('default');

function nameOf({ field, choices }: Setting, device: DeviceRecord): string {
  const value = Number(device[field] ?? 0);
  const text = choices?.find(({ id }) => id === value)?.text;
  return text ? translate(text) : nameOfFade(value);
}

function LampSettings({ device, refreshes, isAll }: InfoSectionProps & { isAll: boolean }) {
  const [opened, setOpened] = useState<Setting>();
  const { id } = device;
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const lamp = getDeviceById(id);
    const root = commandRootOf(lamp);
    if (lamp && checkOnline(root))
      sendCommand(root, DLedCmd.getCmdGetInfoLed(indexOfLamp(lamp), root as DeviceRecord));
  }, [id, refreshes]);

  const root = commandRootOf(device) ?? device;
  const save = (value: number) => {
    if (opened) {
      tellDevice(root, opened.command(value, isAll, indexOfLamp(device), root));
      askLight(root, isAll ? undefined : device);
    }
    setOpened(undefined);
  };
  return (
    <>
      {settings.map((setting) => (
        <InfoRow
          key={setting.field}
          icon={setting.icon}
          title={setting.text}
          sub={nameOf(setting, device)}
          onPress={() => mayTellSetting(root) && setOpened(setting)}
        />
      ))}
      {opened ? (
        <SettingModal
          setting={opened}
          before={Number(device[opened.field] ?? 0)}
          scope={translate(isAll ? 'DriverLed.scopeFull' : 'DriverLed.scopeOne')}
          onHind={() => setOpened(undefined)}
          onSave={save}
        />
      ) : null}
    </>
  );
}

/** Settings that all lamps of a network take together, or one of them alone. */
export const AllLampsSettings = (props: InfoSectionProps) => <LampSettings {...props} isAll />;
export const OneLampSettings = (props: InfoSectionProps) => (
  <LampSettings {...props} isAll={false} />
);

interface SettingModalProps {
  setting: Setting;
  before: number;
  /** which lamps it is for */
  scope: string;
  onHind: () => void;
  onSave: (value: number) => void;
}

function SettingModal({ setting, before, scope, onHind, onSave }: SettingModalProps) {
  const palette = useTheme();
  const styles = useStyles();
  const [value, setValue] = useState(before);
  return (
    <ModalAction
      isVisible
      title={translate(setting.text)}
      noText={translate('exit')}
      yesText={translate('save')}
      onHind={onHind}
      onYes={() => onSave(value)}
    >
      <TextView text={scope} style={styles.scope} />
      {setting.choices?.map(({ id, text, hint, icon }) => (
        <ChoiceRow
          key={id}
          role="radio"
          isChosen={equalVal(value, id)}
          text={translate(text)}
          sub={translate(hint)}
          onPress={() => setValue(id)}
        >
          <IconView icon={icon} iconColor={palette.icon} />
        </ChoiceRow>
      )) ?? <FadeSteps value={value} onChange={setValue} />}
    </ModalAction>
  );
}

function FadeSteps({ value, onChange }: { value: number; onChange: (step: number) => void }) {
  const palette = useTheme();
  const styles = useStyles();
  const change = (step: number) => {
    if (step !== value) vibrateRun();
    onChange(step);
  };
  return (
    <View style={styles.fade}>
      <TextView text={nameOfFade(value)} style={styles.time} />
      <CustomSlider
        aria-label={translate('DriverLed.fadeTimeLed')}
        theme={palette}
        showIcon={false}
        showProgress
        min={0}
        max={fadeTimes.length}
        value={value}
        sliderLength={0.75 * WIDTH_SCREEN}
        onValueChange={change}
        onValueChangeFinish={onChange}
      />
      <TextView text={translate('DriverLed.fadeTimeReference')} style={styles.scope} />
      <View style={styles.table}>
        {[0, ...fadeTimes].map((_, step) => (
          <TextView
            key={nameOfFade(step)}
            text={`${step}: ${nameOfFade(step)}`}
            style={[styles.step, step === value && styles.chosen]}
          />
        ))}
      </View>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  scope: {
    marginTop: space.s,
    marginHorizontal: space.l,
    textAlign: 'center',
    fontSize: fontSize.small,
    color: palette.textSubTitle,
  },
  fade: { alignItems: 'center', paddingTop: space.m },
  table: { flexDirection: 'row', flexWrap: 'wrap', padding: space.m },
  step: {
    width: '25%',
    paddingVertical: 2,
    fontSize: fontSize.caption,
    color: palette.textSubTitle,
  },
  chosen: { fontWeight: fontWeight.bold, color: palette.main },
  time: { fontSize: fontSize.title, fontWeight: fontWeight.bold, color: palette.main },
}));
