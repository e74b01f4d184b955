import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { WAIT_MODE_LED, WAIT_MODE_OFF } from '../../app/constants/lighting';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord, Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { AppButton } from '../../components/AppButton';
import { AppBottomSheetTabs } from '../../components/sheets/AppBottomSheetTabs';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextButton } from '../../components/TextButton';
import { checkOnline } from '../../device/DeviceStatus';
import { tellDevice } from '../commands';
import { StairLedCmd, type StairLight } from '../StairLedCmd';
import { DledSliderTopic } from './DledSliderTopic';

const numberOf = (value: unknown, otherwise: number) => Number(value ?? otherwise);

/** percent; the light while nobody walks may be fainter than that for walking */
const FAINTEST = 1;

/** The light that the controller shows while nobody walks. */
const waitingLightOf = ({ pcn, color, color_type = 1 }: DeviceRecord): StairLight => ({
  pcn: numberOf(pcn, 1),
  color: numberOf(color, 0),
  color_type,
});

interface PickerProps {
  light: StairLight;
  onBack: () => void;
  onDone: (light: StairLight) => void;
}

/** Brightness and warmth of the steps. */
function StairColorPicker({ light, onBack, onDone }: PickerProps) {
  const styles = useStyles();
  const [pcn, setPcn] = useState(numberOf(light.pcn, 1));
  const [color, setColor] = useState(numberOf(light.color, 0));
  return (
    <View style={styles.picker}>
      <DledSliderTopic
        light="brightness"
        initValue={pcn}
        miniumValue={FAINTEST}
        setValue={setPcn}
      />
      <DledSliderTopic light="warmth" initValue={color} setValue={setColor} />
      <View style={styles.buttons}>
        <TextButton text={translate('back')} onPress={onBack} />
        <AppButton
          text={translate('done')}
          onPress={() => onDone({ ...light, pcn, color })}
          style={styles.done}
        />
      </View>
    </View>
  );
}

interface DelaySheetProps {
  ref?: Ref<Pick<SheetHandle, 'open' | 'close'>>;
  device: DeviceRecord;
}

/** What light the steps give while nobody walks. */
export function StairLedDelayModeModal({ ref, device }: DelaySheetProps) {
  const palette = useTheme();
  const sheet = useRef<Pick<SheetHandle, 'open' | 'close'>>(null);
  useImperativeHandle(ref, () => sheet.current as SheetHandle, []);
  const [isPicking, setPicking] = useState(false);
  const save = (wait_mode: Numeric, light = waitingLightOf(device)) => {
    if (!checkOnline(device)) return flashMessageShowWarning(translate('lostConnect'));
    tellDevice(device, StairLedCmd.setDelayStairLed(device.root_type, { ...light, wait_mode }));
    sheet.current?.close();
  };
  const choices = (
    <View>
      <TextButton text={translate('on')} onPress={() => setPicking(true)} />
      <TextButton text={translate('off')} onPress={() => save(WAIT_MODE_OFF)} />
      <TextButton
        text={translate('cancel')}
        textStyle={{ color: palette.red }}
        onPress={() => sheet.current?.close()}
      />
    </View>
  );
  return (
    <AppBottomSheetTabs
      ref={sheet}
      title={translate(isPicking ? 'StairLed.pickColor' : 'StairLed.delayMode')}
      currentViewId={isPicking ? 'color' : 'mode'}
      onClose={() => setPicking(false)}
      views={[
        { id: 'mode', renderContent: () => choices },
        {
          id: 'color',
          renderContent: () => (
            <StairColorPicker
              light={waitingLightOf(device)}
              onBack={() => setPicking(false)}
              onDone={(light) => save(WAIT_MODE_LED, light)}
            />
          ),
        },
      ]}
    />
  );
}

const useStyles = makeStyles(() => ({
  picker: { padding: space.l, gap: space.s },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  done: { flex: 1 },
}));
