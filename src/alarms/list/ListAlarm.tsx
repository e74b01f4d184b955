import { type Ref, useRef, useState } from 'react';
import { ScrollView } from 'react-native';
import { TYPE_ADD_ALARM, TYPE_ADD_ALARM_AUTO_LOCK_DOOR } from '../../app/constants/alarms';
import { KEY_PERMISSION_ALL_TYPE_ALARM } from '../../app/constants/roles';
import {
  KEY_NAME_EDIT_ALARM,
  KEY_NAME_EDIT_ALARM_WARNING_CLOSE_DOOR,
} from '../../app/constants/routes';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Routes } from '../../app/navigation/routes';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { ModalDelete } from '../../components/dialogs/ModalDelete';
import { FetchedView } from '../../components/fetched/FetchedView';
import { LoadingView } from '../../components/fetched/LoadingView';
import { Message } from '../../components/fetched/Message';
import { BarButton } from '../../components/pages/BarButton';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { AppActionSheet } from '../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { FunctionCustom } from '../../device/FunctionCustom';
import { checkAllowByPermission } from '../../device/rights';
import { timersOf } from '../../device/timers';
import { CloseWarningCard } from '../doors/CloseWarningCard';
import { TimeAutoLock } from '../doors/TimeAutoLock';
import { openTimer } from '../editor/opening';
import { activateTimer, deleteTimers, keepersOf } from '../keepers';
import type { AlarmRecord } from '../records';
import { hasHadItsDay } from '../repeat';
import { AlarmCard } from './AlarmCard';
import { useTimers } from './useTimers';

/** The timers of a device. */
export const ListAlarm = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Timers device={device} />}</IfDevice>
);

/** The server and a gateway give the same ids. */
const keyOf = ({ id, keeper = 'server' }: AlarmRecord) => `${keeper} ${id}`;

interface Option {
  text: TextKey;
  isRed?: boolean;
  onPress: () => void;
}

function Timers({ device }: { device: DeviceRecord }) {
  const timers = useTimers(device);
  const { pair, isComplete, reload: load } = timers;
  /** Whether those are on that somebody has just switched, until they are loaded anew. */
  const [switchedTo, setSwitchedTo] = useState<ReadonlyMap<AlarmRecord, number>>(new Map());
  const told = timers.data ?? [];
  const alarms = told.map((alarm) => {
    const active = switchedTo.get(alarm);
    return active === undefined ? alarm : { ...alarm, active };
  });
  /** the keys of those that are being switched */
  const [busy, setBusy] = useState<readonly string[]>([]);

  /** the keys of those that are to be deleted, while some are chosen */
  const [chosen, setChosen] = useState<readonly string[]>();
  /** those about which the person is asked */
  const [deleting, setDeleting] = useState<AlarmRecord[]>();
  const menu = useRef<SheetHandle>(null);
  const additions = useRef<SheetHandle>(null);
  const isDoor = FunctionCustom.isTypeDoor(device.root_type);

  const ifAllowed =
    <T extends unknown[]>(act: (...given: T) => void) =>
    (...given: T) => {
      if (checkAllowByPermission(device, KEY_PERMISSION_ALL_TYPE_ALARM, true)) act(...given);
    };
  const edit = (params: Omit<Routes[typeof KEY_NAME_EDIT_ALARM], 'deviceId'>) =>
    RootNavigator.navigate(KEY_NAME_EDIT_ALARM, { deviceId: device.id, ...params });
  const add = () => {
    // Some devices keep all their timers in one place.
    const isAlone = timersOf(device)?.clock?.isAlone && alarms[0];
    edit({ TYPE: TYPE_ADD_ALARM, ...(isAlone && { keepers: [isAlone.keeper ?? 'server'] }) });
  };
  const toggle = (alarm: AlarmRecord) => {
    const key = keyOf(alarm);
    setChosen((keys = []) =>
      keys.includes(key) ? keys.filter((one) => one !== key) : [...keys, key],
    );
  };

  const activate = async (wanted: AlarmRecord[], isActive: boolean) => {
    // One that was to run once, and has, would never run again.
    const list = wanted.filter((alarm) => !isActive || !hasHadItsDay(alarm));
    if (wanted.length > 0 && list.length === 0)
      return flashMessageShowWarning(translate('errorPastTime'));
    if (busy.length > 0) return;
    setBusy(list.map(keyOf));
    const failures: unknown[] = [];
    for (const alarm of list) {
      try {
        await activateTimer(device, alarm, isActive);
        const changed = told.find((one) => keyOf(one) === keyOf(alarm));
        if (changed) setSwitchedTo((before) => new Map(before).set(changed, isActive ? 1 : 0));
      } catch (error) {
        failures.push(error);
      }
      setBusy((keys) => keys.filter((key) => key !== keyOf(alarm)));
    }
    if (failures.length > 0) flashMessageShowError(failures[0]);
    await load();
  };
  const remove = async (list: AlarmRecord[]) => {
    setDeleting(undefined);
    setChosen(undefined);
    try {
      await deleteTimers(device, list);
    } catch (error) {
      flashMessageShowError(error);
    }
    await load();
  };

  // What an older gateway keeps is always on.
  const switched = alarms.filter(({ active }) => active !== undefined);
  const options: Option[] = [
    { text: 'turnOnAllAlarm', onPress: () => void activate(switched, true) },
    { text: 'turnOffAllAlarm', onPress: () => void activate(switched, false) },
    { text: 'deleteAllAlarm', isRed: true, onPress: () => setDeleting(alarms) },
  ];
  const doorOptions: Option[] = [
    { text: 'alarm.addAlarm', onPress: add },
    ...(pair
      ? []
      : [
          {
            text: 'door.autoLockTitle' as const,
            onPress: () => edit({ TYPE: TYPE_ADD_ALARM_AUTO_LOCK_DOOR }),
          },
        ]),
    {
      text: 'door.closeWarning',
      onPress: () =>
        RootNavigator.navigate(KEY_NAME_EDIT_ALARM_WARNING_CLOSE_DOOR, { deviceId: device.id }),
    },
  ];
  const isEmpty = alarms.length === 0 && !pair && !device.timeDoorTime;
  return (
    <ScreenFrame
      title={translate('timer')}
      right={
        <>
          {chosen ? null : (
            <BarButton
              icon="plus"
              label={translate('alarm.addAlarm')}
              onPress={ifAllowed(() => (isDoor ? additions.current?.open() : add()))}
            />
          )}
          {alarms.length > 0 ? (
            <BarButton
              icon="dots-vertical"
              label={translate('alarm.allTimers')}
              onPress={ifAllowed(() => menu.current?.open())}
            />
          ) : null}
        </>
      }
      action={
        chosen
          ? {
              text: translate('alarm.deleteChosen', { num: chosen.length }),
              disabled: chosen.length === 0,
              onPress: () => setDeleting(alarms.filter((alarm) => chosen.includes(keyOf(alarm)))),
            }
          : undefined
      }
    >
      <FetchedView of={timers}>
        {(_, refreshControl) => (
          <ScrollView
            contentContainerStyle={{
              flexGrow: 1,
              padding: space.l,
              paddingBottom: space.xxxl,
              gap: space.m,
            }}
            refreshControl={refreshControl}
          >
            {isDoor ? (
              <>
                {pair ? <TimeAutoLock data={pair} device={device} /> : null}
                <CloseWarningCard device={device} />
              </>
            ) : null}
            {alarms.map((alarm) => (
              <AlarmCard
                key={keyOf(alarm)}
                device={device}
                alarm={alarm}
                isBusy={busy.includes(keyOf(alarm))}
                isChosen={chosen?.includes(keyOf(alarm))}
                onPress={
                  chosen ? () => toggle(alarm) : ifAllowed(() => openTimer(device.id, alarm))
                }
                onLongPress={
                  keepersOf(device).length > 1
                    ? undefined
                    : ifAllowed(() => (chosen ? setChosen(undefined) : toggle(alarm)))
                }
                onActivate={ifAllowed((isActive) => void activate([alarm], isActive))}
              />
            ))}
            {isComplete || !timers.isLoading ? null : <LoadingView />}
            {isEmpty ? (
              <Message picture={ImageRegistry.noData} text={translate('AddAlarm')} />
            ) : null}
          </ScrollView>
        )}
      </FetchedView>
      <OptionSheet ref={menu} title="alarm.allTimers" options={options} />
      <OptionSheet ref={additions} title="add" options={doorOptions} />
      <ModalDelete
        isVisible={!!deleting}
        title={translate('alarm.deleteAlarm')}
        message={
          deleting && deleting.length > 1
            ? translate('alarm.askDeleteSeveral', { num: deleting.length })
            : translate('alarm.askDelete')
        }
        onHind={() => setDeleting(undefined)}
        onDelete={() => deleting && void remove(deleting)}
      />
    </ScreenFrame>
  );
}

interface OptionSheetProps {
  ref: Ref<SheetHandle>;
  title: TextKey;
  options: Option[];
}

const OptionSheet = ({ ref, title, options }: OptionSheetProps) => (
  <AppActionSheet
    ref={ref}
    title={translate(title)}
    options={[
      ...options.map(({ text, isRed }) => ({ text: translate(text), destructive: isRed })),
      { text: translate('cancel') },
    ]}
    cancelButtonIndex={options.length}
    onSelect={(index) => options[index]?.onPress()}
  />
);
