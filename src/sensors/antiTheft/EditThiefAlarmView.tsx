import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { padNumber } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontWeight, radius, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { ChoiceRow } from '../../components/ChoiceRow';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { ModalDelete } from '../../components/ModalDelete';
import { TimePickerNew } from '../../components/pickers/TimePickerNew';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { ThiefCmd } from '../../device/frames/ThiefCmd';
import {
  addAlarmThief,
  deleteAlarmThief,
  entriesOf,
  isGuarding,
  type ThiefSchedule,
  timeOf,
  updateAlarmThief,
} from './schedules';

interface EditThiefAlarmParams {
  /** without a schedule a new one is made */
  schedule?: ThiefSchedule;
}

/** From when until when an older anti-theft alarm works, each day, and how. */
export const EditThiefAlarmView = ({ route }: DeviceRoute<EditThiefAlarmParams>) => (
  <IfDevice route={route}>
    {(device) => <Editor device={device} schedule={route.params.schedule} />}
  </IfDevice>
);

function Editor({ device, schedule }: EditThiefAlarmParams & { device: DeviceRecord }) {
  const palette = useTheme();
  const styles = useStyles();
  const [start, setStart] = useState(schedule ? timeOf(schedule.alarm[0]) : '06:00');
  const [stop, setStop] = useState(schedule ? timeOf(schedule.alarm[1]) : '23:00');
  const [mode, setMode] = useState<number>(
    schedule && !isGuarding(schedule.alarm[0]) ? ThiefCmd.MODE_GUEST : ThiefCmd.MODE_ANTI_THEFT,
  );
  const [isSaving, setSaving] = useState(false);
  const [isDeleting, setDeleting] = useState(false);

  const finish = async (request: Promise<unknown>) => {
    setSaving(true);
    try {
      await request;
      flashMessageShowSuccess(translate('success'));
      RootNavigator.goBack();
    } catch (error) {
      flashMessageShowError(error);
      setSaving(false);
    }
  };
  const save = () => {
    const entries = entriesOf({ start, stop, mode }, schedule?.alarm);
    finish(schedule ? updateAlarmThief(entries) : addAlarmThief(device.id, entries));
  };
  const modes = [
    { value: ThiefCmd.MODE_ANTI_THEFT, text: translate('antiTheftMode') },
    { value: ThiefCmd.MODE_GUEST, text: translate('guestNotificationMode') },
  ];
  return (
    <ScreenFrame
      title={translate('thief.addSchedule')}
      right={
        schedule ? (
          <BarButton
            icon="trash-can-outline"
            color={palette.red}
            label={translate('delete')}
            onPress={() => setDeleting(true)}
          />
        ) : null
      }
      action={{ text: translate('save'), onPress: save, loading: isSaving }}
    >
      <ScrollView contentContainerStyle={styles.body}>
        <TimeCard title={translate('thief.start')} time={start} onChange={setStart} />
        <TimeCard title={translate('thief.stop')} time={stop} onChange={setStop} />
        <View role="radiogroup" style={styles.card}>
          {modes.map(({ value, text }) => (
            <ChoiceRow
              key={value}
              role="radio"
              text={text}
              isChosen={value === mode}
              onPress={() => setMode(value)}
            />
          ))}
        </View>
      </ScrollView>
      <ModalDelete
        isVisible={isDeleting}
        title={translate('thief.deleteSchedule')}
        message={translate('thief.deleteScheduleText')}
        onHind={() => setDeleting(false)}
        onDelete={() => {
          setDeleting(false);
          if (schedule) finish(deleteAlarmThief(device.id, schedule.alarm_slot));
        }}
      />
    </ScreenFrame>
  );
}

interface TimeCardProps {
  title: string;
  /** "HH:mm" */
  time: string;
  onChange: (time: string) => void;
}

function TimeCard({ title, time, onChange }: TimeCardProps) {
  const styles = useStyles();
  const [hour = '', minute = ''] = time.split(':');
  const change = (nextHour: Numeric, nextMinute: Numeric) =>
    onChange(`${padNumber(nextHour)}:${padNumber(nextMinute)}`);
  return (
    <View style={[styles.card, styles.time]}>
      <TextView text={title} role="heading" style={styles.title} />
      <TimePickerNew
        hour={hour}
        minute={minute}
        isHindSecond
        onChangeHour={(next) => change(next, minute)}
        onChangeMinute={(next) => change(hour, next)}
      />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  body: { padding: space.l, gap: space.m },
  card: { borderRadius: radius.l, backgroundColor: palette.item },
  time: { padding: space.m, alignItems: 'center' },
  title: { fontWeight: fontWeight.bold },
}));
