import { useState } from 'react';
import { View } from 'react-native';
import { confirm } from '../../app/alert';
import {
  NAME_ALARM_BASE,
  NAME_ALARM_LOOP,
  NAME_ALARM_SUNRISE,
  NAME_ALARM_SUNSET,
  TYPE_ADD_ALARM_AUTO_LOCK_DOOR,
  TYPE_UPDATE_ALARM_AUTO_LOCK_DOOR,
} from '../../app/constants/alarms';
import { KEY_PERMISSION_ALL_TYPE_ALARM } from '../../app/constants/roles';
import { KEY_NAME_LIST_ALARM } from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useGoBack } from '../../app/navigation/useGoBack';
import type { DeviceRecord, Id, Numeric } from '../../app/records';
import { appStore } from '../../app/store';
import { type SuggestedTimer, timerTaken } from '../../app/suggestionDone';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { SettingChoice } from '../../components/devices/SettingRows';
import { EntryPage } from '../../components/pages/EntryPage';
import { TabRow } from '../../components/pages/TabRow';
import { ChoicePicker } from '../../components/pickers/ChoicePicker';
import { CrossPlatformTimePicker } from '../../components/pickers/CrossPlatformTimePicker';
import { TextView } from '../../components/TextView';
import { FunctionCustom } from '../../device/FunctionCustom';
import { isSupportSunAlarm } from '../../device/helpers/abilities';
import type { Chosen } from '../../device/orders';
import { checkAllowByPermission } from '../../device/rights';
import { timersOf } from '../../device/timers';
import { AutoLockEditor, KnownAutoLock } from '../doors/AutoLockEditor';
import { ServerNote } from '../doors/ServerNote';
import { choiceOf, deleteTimer, keeperFaces, keepersOf, saveTimer, takersOf } from '../keepers';
import type { AlarmRecord, Keeper } from '../records';
import {
  hasHadItsDay,
  hasPassedToday,
  isSunny,
  newRepeat,
  problemOf,
  type Repeat,
  repeatedAs,
  repeatOf,
} from '../repeat';
import { useOpenedTimer } from './opening';
import { SelectDateAlarm } from './SelectDateAlarm';

interface EditAlarmParams {
  /** `TYPE_...ALARM...` */
  TYPE: string;
  /** of the timer that is changed: see `openTimer` */
  id?: Id;
  /** a new timer that somebody advises: what it does is a word of the server or a choice of the family */
  proposal?: { hour: Numeric; minute: Numeric; action: string };
  /** who may keep a new timer, where not everybody may who could */
  keepers?: readonly Keeper[];
  /** the app's suggestion that the person takes with it, and after which he sees the timers of the device */
  suggestion?: SuggestedTimer;
}

/** Makes a timer of a device, or changes one. */
export const EditAlarmNew = ({ route }: DeviceRoute<EditAlarmParams>) => (
  <IfDevice route={route}>{(device) => <EditorOf {...route.params} device={device} />}</IfDevice>
);

function EditorOf(params: Omit<EditorProps, 'known'>) {
  const known = useOpenedTimer(params.id);
  if (params.TYPE === TYPE_ADD_ALARM_AUTO_LOCK_DOOR) return <AutoLockEditor door={params.device} />;
  if (params.TYPE === TYPE_UPDATE_ALARM_AUTO_LOCK_DOOR)
    return <KnownAutoLock door={params.device} />;
  return <Editor {...params} known={known} />;
}

interface EditorProps extends EditAlarmParams {
  device: DeviceRecord;
  known?: AlarmRecord;
}

function firstRepeat({ known, proposal }: EditorProps): Repeat {
  if (known) return repeatedAs(repeatOf(known), known.alarm_type);
  const repeat = newRepeat();
  return proposal
    ? { ...repeat, hour: Number(proposal.hour), minute: Number(proposal.minute) }
    : repeat;
}

function firstChoice({ device, known, proposal }: EditorProps): Chosen | undefined {
  if (known) return choiceOf(device, known);
  const { choices, proposed } = timersOf(device) ?? {};
  const offered = choices?.(device) ?? [];
  if (!proposal) return offered[0];
  return proposed?.[proposal.action] ?? offered.find((choice) => choice === proposal.action);
}

function Editor(params: EditorProps) {
  const { device, known, keepers = takersOf(device), suggestion } = params;
  const styles = useStyles();
  const goBack = useGoBack();
  const [repeat, setRepeat] = useState(() => firstRepeat(params));
  const [choice, setChoice] = useState(() => firstChoice(params));
  const [keptBy, setKeptBy] = useState(known ? (known.keeper ?? 'server') : keepers[0]);
  const timers = timersOf(device);
  // Only the server knows months, the sun, and what the others have no code for.
  const knowsAction = choice === undefined || timers?.code?.(device, choice) !== undefined;
  const isForAll =
    !!known || ([NAME_ALARM_BASE, NAME_ALARM_LOOP].includes(repeat.type) && knowsAction);
  // One that its keeper does not take again goes to the server.
  const keeper = isForAll && keptBy && keepers.includes(keptBy) ? keptBy : 'server';
  const [isSaving, setSaving] = useState(false);

  const { root_type: kind } = device;
  // What is kept elsewhere does not move to the server unseen.
  const mayBeOnServer = known ? keeper === 'server' : keepers.includes('server');
  const hasMonths = FunctionCustom.isTypeSwitch(kind) || FunctionCustom.isTypeDoorMesh(kind);
  const mayChange = () => checkAllowByPermission(device, KEY_PERMISSION_ALL_TYPE_ALARM, true);

  const leave = () => {
    if (suggestion) RootNavigator.replace(KEY_NAME_LIST_ALARM, { deviceId: device.id });
    else goBack();
  };
  const finish = async (work: Promise<unknown>) => {
    setSaving(true);
    try {
      await work;
      if (suggestion) appStore.dispatch(timerTaken(suggestion));
      leave();
    } catch (error) {
      flashMessageShowError(error);
    }
    setSaving(false);
  };
  const save = async () => {
    if (!mayChange()) return;
    const problem = problemOf(repeat) ?? (choice === undefined ? 'actionNull' : undefined);
    if (problem) return flashMessageShowWarning(translate(problem));
    const isLate = timers?.asksWhenPassed && hasPassedToday(repeat);
    if (isLate && !(await askWhenPassed())) return;
    const isRevived = !!known && hasHadItsDay(known);
    const isActive = !known || isRevived || equalVal(known.active ?? 1, 1);
    await finish(saveTimer(device, { known, isActive, isRevived, repeat, choice }, keeper));
  };
  const remove = () => {
    if (known && mayChange()) void finish(deleteTimer(device, known));
  };
  const keep = (next: Keeper) => {
    if (next !== 'server' && !isForAll)
      return flashMessageShowWarning(translate('alarm.onlyOnServer'));
    setKeptBy(next);
  };
  const sun = isSunny(repeat.type) ? repeat.type : NAME_ALARM_LOOP;
  return (
    <EntryPage
      title={translate(known ? 'alarm.editAlarm' : 'alarm.addAlarm')}
      isSaving={isSaving}
      onSave={() => void save()}
      deletion={
        known && {
          title: translate('alarm.deleteAlarm'),
          message: translate('alarm.askDelete'),
          run: remove,
        }
      }
    >
      <TextView text={device.name} style={styles.name} />
      <View style={styles.card}>
        {mayBeOnServer && isSupportSunAlarm(device) ? (
          <TabRow
            tabs={{
              [NAME_ALARM_LOOP]: translate('alarm.time'),
              [NAME_ALARM_SUNRISE]: translate('alarm.sunrise'),
              [NAME_ALARM_SUNSET]: translate('alarm.sunset'),
            }}
            current={sun}
            onChange={(type) => type !== sun && setRepeat({ ...repeat, type })}
          />
        ) : null}
        {isSunny(repeat.type) ? null : (
          <CrossPlatformTimePicker
            hour={repeat.hour}
            minute={repeat.minute}
            onChange={(time) => setRepeat({ ...repeat, ...time })}
          />
        )}
      </View>
      {timers ? (
        <View style={styles.card}>
          <ChoicePicker device={device} from={timers} value={choice} onChange={setChoice} />
          {FunctionCustom.isTypeDoor(kind) && keepersOf(device).length < 2 ? <ServerNote /> : null}
        </View>
      ) : null}
      <View style={styles.card}>
        <SelectDateAlarm
          value={repeat}
          onChange={setRepeat}
          isAlarmMonth={mayBeOnServer && hasMonths}
        />
      </View>
      {known || keepers.length < 2 ? null : (
        <View style={styles.card}>
          <SettingChoice
            icon="database-clock-outline"
            text={translate('alarm.keeper')}
            sub={translate(keeperFaces[keeper].text)}
            choices={keepers.map((value) => ({
              value,
              text: translate(keeperFaces[value].text),
            }))}
            mayChange={() => true}
            onChoose={keep}
          />
        </View>
      )}
    </EntryPage>
  );
}

const askWhenPassed = () =>
  confirm({
    title: translate('alarm.timePassed'),
    message: translate('alarm.timePassedHint'),
    ok: translate('save'),
    cancel: translate('cancel'),
  });

const useStyles = makeStyles((palette) => ({
  name: { textAlign: 'center', fontSize: fontSize.body, color: palette.textSubTitle },
  card: {
    gap: space.s,
    paddingVertical: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
}));
