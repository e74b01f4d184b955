import { useIsFocused } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import type { AlarmRecord } from '../../alarms/records';
import { countedTimers, getListAlarmDevice, setAlarmActive } from '../../alarms/requests';
import { TYPE_ADD_ALARM, TYPE_UPDATE_ALARM } from '../../app/constants/alarms';
import { KEY_PERMISSION_ALL_TYPE_ALARM } from '../../app/constants/roles';
import { KEY_NAME_EDIT_ALARM, KEY_NAME_EDIT_THIEF_ALARM } from '../../app/constants/routes';
import { VER_THIEF_SINGLE_ALARMS } from '../../app/constants/sensors';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { convertDate } from '../../app/helpers/dates';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { screens } from '../../app/navigation/screens';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { CustomSwitch } from '../../components/CustomSwitch';
import { IfDevice } from '../../components/IfDevice';
import { LoadingView } from '../../components/LoadingView';
import { Message } from '../../components/Message';
import { PullToRefresh } from '../../components/PullToRefresh';
import { Week } from '../../components/pickers/Week';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { checkAllowByPermission } from '../../device/rights';
import {
  activateAlarmThief,
  commandOf,
  isGuarding,
  isPair,
  type ThiefSchedule,
  timeOf,
} from './schedules';

type Entry = ThiefSchedule | AlarmRecord;

interface ThiefAlarmRoute {
  route: { params: { DEVICE: DeviceRecord; setAlarmCount?: (count: number) => void } };
}

/** When an anti-theft alarm guards the house, and when it tells of guests. */
export const ThiefAlarmView = ({ route: { params } }: ThiefAlarmRoute) => (
  <IfDevice route={{ params: { device: params.DEVICE } }}>
    {(device) => <Schedules device={device} setAlarmCount={params.setAlarmCount} />}
  </IfDevice>
);

interface SchedulesProps {
  device: DeviceRecord;
  setAlarmCount?: (count: number) => void;
}

function Schedules({ device, setAlarmCount }: SchedulesProps) {
  const isFocused = useIsFocused();
  const [entries, setEntries] = useState<Entry[]>();
  const { id } = device;
  const load = useCallback(async () => {
    try {
      const { data } = await getListAlarmDevice({ id });
      setEntries(data ?? []);
      setAlarmCount?.(countedTimers(data));
    } catch (error) {
      setEntries((known) => known ?? []);
      flashMessageShowError(error);
    }
  }, [id, setAlarmCount]);
  // An editor may have changed it.
  useEffect(() => {
    if (isFocused) load();
  }, [isFocused, load]);

  const mayChange = () => checkAllowByPermission(device, KEY_PERMISSION_ALL_TYPE_ALARM, true);
  const isOlder = Number(device.version) < VER_THIEF_SINGLE_ALARMS;
  const editAlarm = (more: object) =>
    RootNavigator.navigate(KEY_NAME_EDIT_ALARM, { DEVICE: device, isThiefAlarm: true, ...more });
  const add = () => {
    if (!mayChange()) return;
    if (isOlder) RootNavigator.navigate(KEY_NAME_EDIT_THIEF_ALARM, { DEVICE: device });
    else editAlarm({ TYPE: TYPE_ADD_ALARM, isAlarmMonths: true });
  };
  const open = (entry: Entry) => {
    if (!mayChange()) return;
    if (isPair(entry))
      RootNavigator.navigate(KEY_NAME_EDIT_THIEF_ALARM, { DEVICE: device, schedule: entry });
    else editAlarm({ TYPE: TYPE_UPDATE_ALARM, isAlarmMonths: true, ITEM: entry });
  };
  const activate = async (entry: Entry, isActive: boolean) => {
    if (!mayChange()) return;
    try {
      const { message } = isPair(entry)
        ? await activateAlarmThief(entry, isActive)
        : await setAlarmActive(entry.id, isActive);
      flashMessageShowSuccess(message || translate('success'));
      await load();
    } catch (error) {
      flashMessageShowError(error);
    }
  };
  const canAdd = isOlder || screens.has(KEY_NAME_EDIT_ALARM);
  return (
    <ScreenFrame
      title={translate('timer')}
      right={
        canAdd ? (
          <BarButton icon="plus" label={translate('thief.addSchedule')} onPress={add} />
        ) : null
      }
    >
      {entries ? (
        <ScrollView
          contentContainerStyle={{ flexGrow: 1, padding: space.l, gap: space.m }}
          refreshControl={<PullToRefresh refreshing={false} onRefresh={load} />}
        >
          {entries.length === 0 ? (
            <Message picture={ImageRegistry.noData} text={translate('thief.noSchedule')} />
          ) : null}
          {entries.map((entry) => (
            <EntryCard
              key={`${isPair(entry) ? `slot ${entry.alarm_slot}` : entry.id}`}
              entry={entry}
              onPress={
                isPair(entry) || screens.has(KEY_NAME_EDIT_ALARM) ? () => open(entry) : undefined
              }
              onActivate={(isActive) => activate(entry, isActive)}
            />
          ))}
        </ScrollView>
      ) : (
        <LoadingView style={{ flex: 1 }} />
      )}
    </ScreenFrame>
  );
}

interface EntryCardProps {
  entry: Entry;
  onPress?: () => void;
  onActivate: (isActive: boolean) => void;
}

function EntryCard({ entry, onPress, onActivate }: EntryCardProps) {
  const styles = useStyles();
  const times = isPair(entry) ? entry.alarm.map(timeOf).join(' – ') : timeOf(entry);
  const action = actionText(isPair(entry) ? entry.alarm[0] : entry);
  return (
    <View style={styles.card}>
      <Touch
        aria-label={`${times}, ${action}`}
        disabled={!onPress}
        onPress={onPress}
        style={styles.texts}
      >
        <TextView text={times} style={styles.times} />
        <TextView text={action} style={styles.action} />
        {isPair(entry) ? null : <Repeats alarm={entry} />}
      </Touch>
      <CustomSwitch
        aria-label={times}
        value={equalVal(entry.active, 1)}
        onValueChange={onActivate}
      />
    </View>
  );
}

function actionText(entry: { value?: string }) {
  if (equalVal(commandOf(entry).en, 0)) return translate('turnOffSensorText');
  return translate(isGuarding(entry) ? 'antiTheftMode' : 'guestNotificationMode');
}

/** `alarm_week` of a timer on the last day of each month */
const END_OF_MONTH = 32;

function Repeats({ alarm }: { alarm: AlarmRecord }) {
  const days = Array.isArray(alarm.alarm_week) ? alarm.alarm_week : [];
  if (['loop', 'alarm_sunset', 'alarm_sunrise'].includes(alarm.alarm_type))
    return <Week value={days} />;
  if (alarm.alarm_type === 'loop_month')
    return (
      <TextView
        text={
          equalVal(days[0], END_OF_MONTH)
            ? translate('thief.endOfMonth')
            : translate('thief.dayOfMonth', { day: days[0] })
        }
      />
    );
  return (
    <TextView text={translate('thief.onDate', { date: convertDate(`${alarm.alarm_time}`) })} />
  );
}

const useStyles = makeStyles((palette) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: space.l,
    gap: space.m,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
  texts: { flex: 1, gap: space.xs },
  times: { fontSize: fontSize.subtitle, fontWeight: fontWeight.bold },
  action: { fontSize: fontSize.small, color: palette.textSubTitle },
}));
