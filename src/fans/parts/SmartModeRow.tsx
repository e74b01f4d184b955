import { useState } from 'react';
import { Keyboard, View } from 'react-native';
import { FAN_OEM_AUTO_MODE } from '../../app/constants/fans';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { InfoRow } from '../../components/InfoRow';
import { ModalAction } from '../../components/ModalAction';
import { TextInputView } from '../../components/TextInputView';
import { TextView } from '../../components/TextView';
import { askDevice } from '../../device/ask';
import { mayTellSetting } from '../../device/maySet';
import { tellSetting } from '../../sensors/tell';
import { FanOemCmd } from '../oem/FanOemCmd';

interface FanProps {
  fan: DeviceRecord;
}

const thresholdsOf = ({ thresh1 = 0, thresh2 = 0, thresh3 = 0 }: DeviceRecord) => [
  thresh1,
  thresh2,
  thresh3,
];

/** From which temperature of the room on the fan runs by itself, and how fast. */
export function SmartModeRow({ fan }: FanProps) {
  const [isOpen, setOpen] = useState(false);
  const [isAsking, setAsking] = useState(false);
  const thresholds = thresholdsOf(fan);

  const open = async () => {
    if (!mayTellSetting(fan)) return;
    setAsking(true);
    try {
      // Saving the temperatures also says whether it follows them now.
      await askDevice({ device: fan, command: FanOemCmd.getInfoSmartMode(fan) });
      setOpen(true);
    } catch {
      flashMessageShowError(translate('deviceSilent', { nameDevice: fan.name }));
    }
    setAsking(false);
  };
  return (
    <>
      <InfoRow
        icon="thermometer-auto"
        title="fan.smartMode"
        sub={
          thresholds.every(Boolean)
            ? thresholds
                .map((degrees, index) =>
                  translate('fan.fromDegrees', { degrees, level: index + 1 }),
                )
                .join(', ')
            : translate('fan.notSet')
        }
        isBusy={isAsking}
        onPress={() => void open()}
      />
      <ModalSmartMode fan={fan} isVisible={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

/** Why the temperatures cannot be kept. */
export function problemOfThresholds(texts: readonly string[]): TextKey | undefined {
  if (texts.some((text) => !/^\d+$/.test(text))) return 'fanoem.notNumberText';
  return texts.some((text, index) => Number(text) > Number(texts[index + 1]))
    ? 'fanoem.preTempAboveNextTemp'
    : undefined;
}

interface ModalSmartModeProps extends FanProps {
  isVisible: boolean;
  onClose: () => void;
}

function ModalSmartMode({ fan, isVisible, onClose }: ModalSmartModeProps) {
  const styles = useStyles();
  const [texts, setTexts] = useState<string[]>([]);
  const [isSaving, setSaving] = useState(false);
  const [wasVisible, setWasVisible] = useState(isVisible);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) setTexts(thresholdsOf(fan).map((degrees) => (degrees ? String(degrees) : '')));
  }
  const save = async () => {
    Keyboard.dismiss();
    const problem = problemOfThresholds(texts);
    if (problem) return flashMessageShowWarning(translate(problem));
    if (!mayTellSetting(fan)) return;
    setSaving(true);
    const isFollowing = equalVal(fan.mode, FAN_OEM_AUTO_MODE) || equalVal(fan.autoMode, 1);
    const command = FanOemCmd.setInfoSmartMode(fan, isFollowing ? 1 : 0, texts.map(Number));
    if (await tellSetting(fan, command)) onClose();
    setSaving(false);
  };
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('fanoem.smartMode')}
      yesText={translate('save')}
      isLoading={isSaving}
      onYes={() => void save()}
      onHind={onClose}
    >
      <View style={styles.body}>
        <TextView text={translate('fan.smartHint')} style={styles.hint} />
        {texts.map((text, index) => (
          <TextInputView
            // biome-ignore lint/suspicious/noArrayIndexKey: the levels of a fan stay in their order
            key={index}
            label={translate('fan.degreesOfLevel', { level: index + 1 })}
            value={text}
            onChangeText={(next) =>
              setTexts(texts.map((known, at) => (at === index ? next.trim() : known)))
            }
            inputMode="numeric"
            returnKeyType="done"
            maxLength={2}
          />
        ))}
      </View>
    </ModalAction>
  );
}

const useStyles = makeStyles((palette) => ({
  body: { padding: space.l, paddingBottom: 0 },
  hint: { marginBottom: space.m, fontSize: fontSize.body, color: palette.textSubTitle },
}));
