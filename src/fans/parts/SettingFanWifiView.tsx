import { useState } from 'react';
import { Keyboard, View } from 'react-native';
import { KEY_FAN_WIFI_3_LEVEL, KEY_FAN_WIFI_5_LEVEL } from '../../app/constants/fans';
import { flashMessageShowSuccess, flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { InfoRow } from '../../components/InfoRow';
import { ModalAction } from '../../components/ModalAction';
import { SettingChoice, SettingSwitch } from '../../components/SettingRows';
import { TextInputView } from '../../components/TextInputView';
import type { InfoSectionProps } from '../../device/family';
import { mayTellSetting } from '../../device/maySet';
import { tellSetting } from '../../sensors/tell';
import { FanWifiCmd } from '../wifi/FanWifiCmd';
import { levelsOf } from '../wifi/orders';
import { hasThreeLevels } from '../wifi/replies';

/** `startup` of a fan that does what it did before the power went */
const AS_BEFORE = 6;

async function tell(fan: DeviceRecord, command: string) {
  const isDone = await tellSetting(fan, command);
  if (isDone) flashMessageShowSuccess(translate('success'));
  return isDone;
}

/** What can be set on a Wi-Fi fan. */
export function SettingFanWifiView({ device: fan }: InfoSectionProps) {
  const [isOpen, setOpen] = useState(false);
  const mayChange = () => mayTellSetting(fan);
  const levelText = (level: number) => translate('fan.level', { level });
  const starts = [
    { value: 0, text: translate('off') },
    { value: AS_BEFORE, text: translate('keepStable') },
    ...levelsOf(fan).map((value) => ({ value, text: levelText(value) })),
  ];
  const counts = [KEY_FAN_WIFI_3_LEVEL, KEY_FAN_WIFI_5_LEVEL].map((value) => ({
    value,
    text: String(value),
  }));
  return (
    <>
      <SettingChoice
        icon="power-plug-outline"
        text={translate('fan.powerOn')}
        sub={starts.find(({ value }) => equalVal(value, fan.startup))?.text}
        choices={starts}
        mayChange={mayChange}
        onChoose={(startup) => void tell(fan, FanWifiCmd.setFanPower(startup))}
      />
      <SettingChoice
        icon="fan-speed-3"
        text={translate('fan.levels')}
        sub={String(hasThreeLevels(fan) ? KEY_FAN_WIFI_3_LEVEL : KEY_FAN_WIFI_5_LEVEL)}
        choices={counts}
        mayChange={mayChange}
        onChoose={(count) => void tell(fan, FanWifiCmd.setFanWifiType(count))}
      />
      <InfoRow
        icon="percent-outline"
        title="setValueLevelFan"
        sub={boundsOf(fan)
          .map((bound) => `${bound}%`)
          .join(', ')}
        onPress={() => mayChange() && setOpen(true)}
      />
      <SettingSwitch
        icon="bell-outline"
        text={translate('fan.beep')}
        value={equalVal(fan.bell, 1)}
        mayChange={mayChange}
        onChange={(isOn) => void tell(fan, FanWifiCmd.setFanBell(isOn ? 1 : 0))}
      />
      <ModalLevels fan={fan} isVisible={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

/** The first entry is no level. */
const boundsOf = ({ ls_lv = [] }: DeviceRecord) => ls_lv.slice(1);

/** Why the percentages of the levels cannot be kept. */
export function problemOfLevels(levels: readonly string[]): TextKey | undefined {
  if (levels.some((level) => !/^\d+$/.test(level) || Number(level) < 1 || Number(level) > 100))
    return 'validFanPercentText';
  return levels.some((level, index) => Number(level) > Number(levels[index + 1]))
    ? 'percentGrowUpText'
    : undefined;
}

interface ModalLevelsProps {
  fan: DeviceRecord;
  isVisible: boolean;
  onClose: () => void;
}

/** Sets up to which percentage each level reaches. */
function ModalLevels({ fan, isVisible, onClose }: ModalLevelsProps) {
  const [levels, setLevels] = useState<string[]>([]);
  const [isSaving, setSaving] = useState(false);
  const [wasVisible, setWasVisible] = useState(isVisible);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    const bounds = boundsOf(fan);
    if (isVisible) setLevels(levelsOf(fan).map((level) => String(bounds[level - 1] ?? '')));
  }
  const save = async () => {
    Keyboard.dismiss();
    const problem = problemOfLevels(levels);
    if (problem) return flashMessageShowWarning(translate(problem));
    setSaving(true);
    const bounds = [fan.ls_lv?.[0] ?? 0, ...levels.map(Number)];
    if (await tell(fan, FanWifiCmd.setFanArrayPCN(bounds))) onClose();
    setSaving(false);
  };
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate('setValueLevelFan')}
      yesText={translate('save')}
      isLoading={isSaving}
      onYes={() => void save()}
      onHind={onClose}
    >
      <View style={{ padding: space.l, paddingBottom: 0 }}>
        {levels.map((text, index) => (
          <TextInputView
            // biome-ignore lint/suspicious/noArrayIndexKey: the levels of a fan stay in their order
            key={index}
            label={`${translate('fan.level', { level: index + 1 })} (%)`}
            value={text}
            onChangeText={(next) =>
              setLevels(levels.map((level, at) => (at === index ? next.trim() : level)))
            }
            inputMode="numeric"
            returnKeyType="done"
            maxLength={3}
          />
        ))}
      </View>
    </ModalAction>
  );
}
