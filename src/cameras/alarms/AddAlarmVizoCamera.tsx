import { useState } from 'react';
import { View } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { EntryPage } from '../../components/EntryPage';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { Week } from '../../components/pickers/Week';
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
  const styles = useStyles();
  const { isSaving, save } = useCameraSetting(device, 'alarmWeek');
  const [edited, setEdited] = useState(() => alarm ?? newAlarm(week));

  const send = async (next: AlarmWeek) => {
    if (await save(next.map((day) => [...day]))) RootNavigator.goBack();
  };
  const addAlarm = () => {
    if (!isSpan(edited)) return flashMessageShowError(translate('camera.errorSetTime'));
    if (edited.days.length === 0) return flashMessageShowError(translate('camera.noDay'));
    send(withSlot(week, edited));
  };
  return (
    <EntryPage
      title={translate('camera.duringAlarmTime')}
      isSaving={isSaving}
      onSave={addAlarm}
      deletion={
        alarm && {
          label: translate('delete'),
          title: translate('camera.deleteAlarmTime'),
          message: translate('camera.askDeleteAlarmTime'),
          run: () => send(withoutSlot(week, edited.slot)),
        }
      }
    >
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
    </EntryPage>
  );
}

const useStyles = makeStyles((palette) => ({
  days: { paddingVertical: space.l, borderRadius: radius.l, backgroundColor: palette.item },
}));
