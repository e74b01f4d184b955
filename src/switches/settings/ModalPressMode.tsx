import { useState } from 'react';
import { View } from 'react-native';
import { ROOT_TYPE_BUOY } from '../../app/constants/kinds';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { padNumber } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { type TextKey, translate } from '../../app/texts/translate';
import { size } from '../../app/theme/metrics';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { ModalAction } from '../../components/ModalAction';
import { ItemNumPicker } from '../../components/pickers/ItemNumPicker';
import { TextView } from '../../components/TextView';
import { askDevice } from '../../device/ask';
import { FunctionCustom } from '../../device/FunctionCustom';
import { LanCmd } from '../../device/frames/LanCmd';
import { MQTTCommand } from '../../device/frames/MQTTCommand';
import { isDeviceLan } from '../../device/lan/gateway';
import { isSwitchTurnOn } from '../../device/state';
import { isSupportClickModeNew } from '../../device/switching/clickMode';
import { pressModeOf } from './support';

/** What a channel does after this many seconds: it goes back to how it is now. A pump always goes off. */
function modeOf(device: DeviceRecord, seconds: number): number {
  if (seconds === 0) return LanCmd.TOGGLE_MODE_NONE;
  const isOnAtRest = isSwitchTurnOn(device) && !FunctionCustom.isTypeBuoy(device.root_type);
  return isOnAtRest ? LanCmd.TOGGLE_MODE_ON_AFTER_OFF : LanCmd.TOGGLE_MODE_OFF_AFTER_ON;
}

/** The command that sets the press time of a channel. Older firmware knows no mode beside the time. */
export function pressCommand(device: DeviceRecord, seconds: number): string {
  const { root_type: kind, index_in_root } = device;
  const mode = modeOf(device, seconds);
  if (isDeviceLan(kind)) return LanCmd.cmdSetToggleMode(device, seconds, mode);
  const channel = Number(index_in_root) - 1;
  const user = currentUser()?.id;
  return FunctionCustom.isTypeBuoy(kind) || isSupportClickModeNew(device)
    ? MQTTCommand.cmd_click_mode_new(kind, user, channel, seconds, mode)
    : MQTTCommand.cmd_click_mode(kind, user, channel, seconds);
}

interface Wheel {
  title: TextKey;
  count: number;
  /** seconds that a step stands for */
  unit: number;
}
const minutesAndSeconds: Wheel[] = [
  { title: 'selectMinute', count: 360, unit: 60 },
  { title: 'selectSecond', count: 60, unit: 1 },
];
const hours: Wheel[] = [{ title: 'selectHour', count: 10, unit: 3600 }];

interface ModalPressModeProps {
  device: DeviceRecord;
  isVisible: boolean;
  onHind: () => void;
}

/** Sets the time after which a channel goes back by itself. */
export function ModalPressMode({ device, isVisible, onHind }: ModalPressModeProps) {
  const styles = useStyles();
  const isFan = FunctionCustom.isTypeFanOem(device.root_type);
  const wheels = isFan ? hours : minutesAndSeconds;
  const [seconds, setSeconds] = useState(0);
  const [isSaving, setSaving] = useState(false);
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) setSeconds(pressModeOf(device).time);
  }

  const save = async () => {
    setSaving(true);
    try {
      await askDevice({ device, command: pressCommand(device, seconds) });
      flashMessageShowSuccess(translate('settingSuccess'));
      onHind();
    } catch {
      flashMessageShowError(translate('deviceSilent', { nameDevice: device.name }));
    }
    setSaving(false);
  };

  const shown = `${padNumber(Math.floor(seconds / 60))}:${padNumber(seconds % 60)}`;
  const isPump = device.root_type === ROOT_TYPE_BUOY;
  return (
    <ModalAction
      isVisible={isVisible}
      title={translate(
        isPump ? 'pressModeBuoy' : isFan ? 'fanoem.autoClickModeFanOem' : 'pressMode',
      )}
      noText={translate('exit')}
      yesText={translate('save')}
      isLoading={isSaving}
      onHind={onHind}
      onYes={save}
    >
      <View style={styles.wheels}>
        {wheels.map(({ title, count, unit }) => {
          const value = Math.floor(seconds / unit) % count;
          const change = (next: number) =>
            setSeconds(seconds + (((next + count) % count) - value) * unit);
          return (
            <ItemNumPicker
              key={title}
              title={translate(title)}
              value={value}
              max={count}
              textStyle={styles.number}
              onIncrement={() => change(value + 1)}
              onDecrement={() => change(value - 1)}
              onSelectValue={(text) => change(Number(text))}
            />
          );
        })}
      </View>
      {isFan ? null : (
        <TextView
          text={translate(isPump ? 'messageClickModeNewBuoy' : 'messageClickModeNew', {
            time: shown,
          })}
          style={styles.note}
        />
      )}
    </ModalAction>
  );
}

const useStyles = makeStyles((palette) => ({
  wheels: { flexDirection: 'row', justifyContent: 'center', gap: space.l, paddingTop: space.m },
  number: { minWidth: 80, fontSize: size(40) },
  note: {
    margin: space.l,
    textAlign: 'center',
    fontSize: fontSize.small,
    color: palette.textSubTitle,
  },
}));
