import { useState } from 'react';
import { View } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { NoEntries } from '../../components/fetched/FetchedView';
import { useFirst } from '../../components/fetched/useFetched';
import { EntryPage } from '../../components/pages/EntryPage';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { Week } from '../../components/pickers/Week';
import { DayTimeCard } from '../detail/DayTimeCard';
import { useCameraSetting } from '../detail/useCameraSetting';
import {
  type AlarmSlot,
  type AlarmWeek,
  freeSlot,
  isSpan,
  slotsOf,
  weekOf,
  withoutSlot,
  withSlot,
} from './AlarmWeek';

interface Params {
  /** of the span that is changed; none for a new one */
  slot?: number;
}

/** One span of time in which a camera watches. */
export const AddAlarmVizoCamera = ({ route }: DeviceRoute<Params>) => (
  <IfDevice route={route}>{(device) => <IfKnown {...route.params} device={device} />}</IfDevice>
);

function IfKnown({ device, slot }: Params & { device: DeviceRecord }) {
  const kept = useCameraSetting(device, 'alarmWeek');
  const first = useFirst(kept.data);
  const week = first && weekOf(first);
  const alarm = week ? slotsOf(week).find((one) => one.slot === slot) : undefined;
  return week && (alarm || slot === undefined) ? (
    <Editor week={week} alarm={alarm} isSaving={kept.isSaving} save={kept.save} />
  ) : (
    <ScreenFrame title={translate('camera.duringAlarmTime')}>
      <NoEntries of={kept} text={translate('camera.noAlarmTime')} />
    </ScreenFrame>
  );
}

const newAlarm = (week: AlarmWeek): AlarmSlot => ({
  slot: freeSlot(week) ?? -1,
  start: { hour: 0, minute: 0 },
  end: { hour: 23, minute: 59 },
  days: [2, 3, 4, 5, 6, 7, 1],
});

interface EditorProps
  extends Pick<ReturnType<typeof useCameraSetting<'alarmWeek'>>, 'isSaving' | 'save'> {
  /** as the camera has it; one slot of it is changed */
  week: AlarmWeek;
  alarm?: AlarmSlot;
}

function Editor({ week, alarm, isSaving, save }: EditorProps) {
  const styles = useStyles();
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
