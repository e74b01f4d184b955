import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { KEY_CALIB_ELMETER } from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space, TOUCH } from '../../app/theme/tokens';
import { InputText } from '../../components/fields/InputText';
import { IconView } from '../../components/IconView';
import { Touch } from '../../components/Touch';
import { MqttControlNew } from '../../device/mqtt/send';
import { tellSetting } from '../../device/settings';
import { isSwitchTurnOn } from '../../device/state';
import { hasPassed } from '../../device/trial';
import { CheckPage, type CheckProps, checkScreen } from '../../staff/checks/CheckPage';
import { isSameTimeWith1sTolerance } from '../../staff/checks/clock';
import { CheckRow, isHeardWell, RssiRow } from '../../staff/checks/rows';
import { ElMeterCmd } from '../commands';

/** ms; the byte in which the breaker keeps it */
const ON_TIME = { min: 1, max: 255 };
const TURN_ON = 1;

function faultOf(text: string): string | undefined {
  if (!text) return 'Vui lòng nhập giá trị';
  const value = Number(text);
  if (Number.isNaN(value)) return 'Giá trị phải là số';
  if (value < ON_TIME.min || value > ON_TIME.max)
    return `Giá trị từ ${ON_TIME.min} đến ${ON_TIME.max}`;
}

/** For how long the breaker is on when it tests itself. */
function OnTime({ device }: { device: DeviceRecord }) {
  const palette = useTheme();
  const styles = useStyles();
  const { calibValueOn = '' } = device;
  const [text, setText] = useState(calibValueOn);
  const [told, setTold] = useState(calibValueOn);
  if (told !== calibValueOn) {
    setTold(calibValueOn);
    if (!text) setText(calibValueOn);
  }
  const send = () => {
    const fault = faultOf(text);
    if (fault) return flashMessageShowWarning(fault);
    void tellSetting(device, ElMeterCmd.setValueCalib(device.root_type, Number(text)));
  };
  return (
    <View style={styles.time}>
      <InputText
        value={text}
        onChangeText={setText}
        maxLength={3}
        inputMode="numeric"
        placeholder="Nhập giá trị(ms)"
        aria-label="Nhập giá trị(ms)"
        style={styles.field}
      />
      <Touch aria-label="Gửi" onPress={send} style={styles.send}>
        <IconView icon="send" iconSize={24} iconColor={palette.main} />
      </Touch>
    </View>
  );
}

/** Checks the newest breaker before it is calibrated. */
export const checkCalibElMeterScreen = checkScreen(({ device, trial }: CheckProps) => {
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the screen opens
  useEffect(() => {
    MqttControlNew.sendCmd(device, ElMeterCmd.setCalibElMeterInfo(device.root_type));
  }, []);
  const flags = {
    button: hasPassed(device.calibTestButton),
    battery: hasPassed(device.calibTestBattRtc),
    lever: hasPassed(device.calibTestState),
    leak: hasPassed(device.calibTestBtnTest),
    control: hasPassed(device.calibControl),
    clock: isSameTimeWith1sTolerance(device.calibTime),
  };
  const isPassed = Object.values(flags).every(Boolean) && isHeardWell(device.calibRssi);
  const turnOn = () =>
    void tellSetting(device, ElMeterCmd.getCmdTurnOnOffWithAction(device, TURN_ON));
  return (
    <CheckPage
      title={`Chi tiết ${device.name}`}
      trial={trial}
      isPassed={isPassed}
      next={KEY_CALIB_ELMETER}
    >
      <OnTime device={device} />
      <CheckRow label="RTC" text={device.calibTime ?? '-'} isPassed={flags.clock} />
      <CheckRow label="Nút nhấn" text="Nhấn nút trên thiết bị" isPassed={flags.button} />
      <CheckRow label="Pin RTC" text="Trạng thái pin RTC" isPassed={flags.battery} />
      <CheckRow label="Gạt tay" text="Gạt tay trên thiết bị" isPassed={flags.lever} />
      <CheckRow label="Dòng rò" text="Trạng thái dòng rò" isPassed={flags.leak} />
      <CheckRow label="Khoá an toàn" text="Test trạng thái khoá an toàn" />
      <CheckRow
        label="Điều khiển"
        text="Nhấn để bật"
        sub={isSwitchTurnOn(device) ? 'Đang bật' : 'Đang tắt '}
        isPassed={flags.control}
        onPress={turnOn}
      />
      <RssiRow device={device} />
    </CheckPage>
  );
});

const useStyles = makeStyles((palette) => ({
  time: {
    ...{ flexDirection: 'row', alignItems: 'center', minHeight: TOUCH + space.m },
    ...{ borderRadius: radius.m, backgroundColor: palette.item, paddingLeft: space.m },
  },
  field: { flex: 1, minHeight: TOUCH },
  send: { minWidth: TOUCH, minHeight: TOUCH, alignItems: 'center', justifyContent: 'center' },
}));
