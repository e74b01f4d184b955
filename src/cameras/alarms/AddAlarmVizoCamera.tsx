import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { ModalDelete } from '../../components/ModalDelete';
import { Week } from '../../components/pickers/Week';
import { ScreenFrame } from '../../components/ScreenFrame';
import { DayTimeCard } from '../detail/DayTimeCard';
import { useCameraSetting } from '../detail/useCameraSetting';
import {
  type AlarmSlot,
  type AlarmWeek,
  freeSlot,
  isSpan,
  withoutSlot,
  withSlot,
} from './AlarmWeek';

interface Params {
  /** as the camera has it; the editor changes one slot of it */
  week: AlarmWeek;
  /** none for a new span */
  alarm?: AlarmSlot;
}

/** One span of time in which a camera watches. */
export const AddAlarmVizoCamera = ({ route }: DeviceRoute<Params>) => (
  <IfDevice route={route}>{(device) => <Editor {...route.params} device={device} />}</IfDevice>
);

const newAlarm = (week: AlarmWeek): AlarmSlot => ({
  slot: freeSlot(week) ?? -1,
  start: { hour: 0, minute: 0 },
  end: { hour: 23, minute: 59 },
  days: [2, 3, 4, 5, 6, 7, 1],
});

function Editor({ device, week, alarm }: Params & { device: DeviceRecord }) {
  const palette = useTheme();
  const styles = useStyles();
  const { isSaving, save } = useCameraSetting(device, 'alarmWeek');
  const [edited, setEdited] = useState(() => alarm ?? newAlarm(week));
  const [isDeleting, setDeleting] = useState(false);

  const send = async (next: AlarmWeek) => {
    if (await save(next.map((day) => [...day]))) RootNavigator.goBack();
  };
  const addAlarm = () => {
    if (!isSpan(edited)) return flashMessageShowError(translate('camera.errorSetTime'));
    if (edited.days.length === 0) return flashMessageShowError(translate('camera.noDay'));
    send(withSlot(week, edited));
  };
  return (
    <ScreenFrame
      title={translate('camera.duringAlarmTime')}
      right={
        alarm ? (
          <BarButton
            icon="trash-can-outline"
            color={palette.red}
            label={translate('delete')}
            onPress={() => setDeleting(true)}
          />
        ) : null
      }
      action={{ text: translate('save'), onPress: addAlarm, loading: isSaving }}
    >
      <ScrollView contentContainerStyle={styles.form}>
        <DayTimeCard
          title={translate('camera.turnOnTime')}
          value={edited.start}
          onChange={(start) => setEdited({ ...edited, start })}
        />
        <DayTimeCard
          title={translate('camera.turnOffTime')}
          value={edited.end}
          onChange={(end) => setEdited({ ...edited, end })}
        />
        <View style={styles.days}>
          <Week value={edited.days} onValueChange={(days) => setEdited({ ...edited, days })} />
        </View>
      </ScrollView>
      <ModalDelete
        isVisible={isDeleting}
        title={translate('camera.deleteAlarmTime')}
        message={translate('camera.askDeleteAlarmTime')}
        onHind={() => setDeleting(false)}
        onDelete={() => {
          setDeleting(false);
          send(withoutSlot(week, edited.slot));
        }}
      />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  form: { gap: space.m, padding: space.l },
  days: { paddingVertical: space.l, borderRadius: radius.l, backgroundColor: palette.item },
}));
