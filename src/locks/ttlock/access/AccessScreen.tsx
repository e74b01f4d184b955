import { useCallback, useRef, useState } from 'react';
import { FlatList, View } from 'react-native';
import { confirm } from '../../../app/alert';
import {
  KEY_NAME_NAV_SMART_RIVOLOCK_ADD_FUNCTION_SCREEN,
  KEY_RIVOLOCK_ACCESS_SCREEN,
} from '../../../app/constants/routes';
import { flashMessageShowError, flashMessageShowSuccess } from '../../../app/flash';
import { RootNavigator } from '../../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../../app/records';
import { appStore } from '../../../app/store';
import { type TextKey, translate } from '../../../app/texts/translate';
import { space } from '../../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../../components/devices/IfDevice';
import { NoEntries, OldNews, usePull } from '../../../components/fetched/FetchedView';
import { LoadingView } from '../../../components/fetched/LoadingView';
import { useLoaded } from '../../../components/fetched/useFetched';
import { BarButton } from '../../../components/pages/BarButton';
import { ScreenFrame } from '../../../components/pages/ScreenFrame';
import { AppActionSheet } from '../../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../../components/sheets/Sheet';
import { getDeviceById } from '../../../device/lookup';
import { isOwenDevice } from '../../../device/rights';
import { lockSdk } from '../../../platform/lockSdk';
import {
  LIFETIME_CYCLIC_RANDOM_PSW,
  LIFETIME_CYCLIC_RIVOLOCK,
  LIFETIME_INTERVAL_RIVOLOCK,
  LIFETIME_ONCE_RANDOM_PSW,
  LIFETIME_PERMANENT_RIVOLOCK,
  type Lifetime,
} from '../../constants';
import { CredentialRow } from '../../parts/CredentialRow';
import { NoBluetooth } from '../NoBluetooth';
import { findFingers, loadAccess, unlisted } from './changes';
import {
  type LearnModal,
  ModalTTSlockLearnNfcOrFingerPrint,
} from './ModalTTSlockLearnNfcOrFingerPrint';
import { accessKey, setAccess } from './slice';
import { timesText } from './times';
import { CARD, FINGERPRINT, PASSCODE, wayOf } from './ways';

/** The passcodes, cards or fingers that open a lock of the platform. */
export const AccessScreen = ({ route }: DeviceRoute<{ type: number }>) => (
  <IfDevice route={route}>{(lock) => <List lock={lock} method={route.params.type} />}</IfDevice>
);

export const openAccess = (device: DeviceRecord, type: number) =>
  RootNavigator.navigate(KEY_RIVOLOCK_ACCESS_SCREEN, { deviceId: device.id, type });

interface Choice {
  lifetime: Lifetime;
  text: TextKey;
}
const always: Choice[] = [
  { lifetime: LIFETIME_PERMANENT_RIVOLOCK, text: 'forever' },
  { lifetime: LIFETIME_INTERVAL_RIVOLOCK, text: 'slock.interval' },
];
const madeByCloud: Choice[] = [
  { lifetime: LIFETIME_ONCE_RANDOM_PSW, text: 'RIVOLock.codeOnce' },
  { lifetime: LIFETIME_CYCLIC_RANDOM_PSW, text: 'slock.cyclic' },
];
const ofCodes = [...always, ...madeByCloud];
const ofOthers: Choice[] = [
  ...always,
  { lifetime: LIFETIME_CYCLIC_RIVOLOCK, text: 'slock.cyclic' },
];

/** Without the lock there are only the codes that its cloud makes. */
const choicesOf = (method: number) => {
  if (lockSdk.isPresent) return method === PASSCODE ? ofCodes : ofOthers;
  return method === PASSCODE ? madeByCloud : [];
};

function List({ lock, method }: { lock: DeviceRecord; method: number }) {
  const sheet = useRef<SheetHandle>(null);
  const learning = useRef<LearnModal>(null);
  const [isReading, setReading] = useState(false);
  const way = wayOf(method);
  const isOwner = isOwenDevice(lock);
  const choices = choicesOf(method);
  const { id } = lock;
  const key = accessKey(id, method);

  const load = useCallback(async () => {
    const record = getDeviceById(id);
    if (record) appStore.dispatch(setAccess(key, await loadAccess(record, method)));
  }, [id, key, method]);
  const ofCloud = useLoaded(({ lockAccess }) => lockAccess[key], load);
  const listed = ofCloud.data ?? [];

  const readLock = async () => {
    const isSure = await confirm({
      title: translate('RIVOLock.readFingers'),
      message: translate('RIVOLock.readFingersQuestion'),
      ok: translate('search'),
      cancel: translate('cancel'),
    });
    if (!isSure) return;
    setReading(true);
    try {
      const others = listed.filter(({ isOnlyInLock }) => !isOnlyInLock);
      const fingers = await findFingers(lock, others);
      appStore.dispatch(setAccess(key, [...others, ...fingers]));
      if (fingers.length === 0) flashMessageShowSuccess(translate('RIVOLock.noMoreFingers'));
    } catch (error) {
      flashMessageShowError(error);
    }
    setReading(false);
  };

  const rows = [
    ...listed.map((access) => ({
      access,
      warning: access.isOnlyInLock ? ('RIVOLock.onlyInLock' as const) : undefined,
    })),
    ...unlisted(lock, method).map((access) => ({ access, warning: 'RIVOLock.unlisted' as const })),
  ];
  const empty = translate(isOwner ? way.empty : 'slock.onlyOwnerAdds');
  return (
    <ScreenFrame
      title={translate(way.title)}
      right={
        isOwner ? (
          <View style={styles.buttons}>
            {method === FINGERPRINT && lockSdk.isPresent ? (
              <BarButton
                icon="refresh"
                label={translate('RIVOLock.readFingers')}
                onPress={readLock}
              />
            ) : null}
            {choices.length > 0 ? (
              <BarButton
                icon="plus"
                label={translate('add')}
                onPress={() => sheet.current?.open()}
              />
            ) : null}
          </View>
        ) : undefined
      }
    >
      <FlatList
        data={rows}
        keyExtractor={({ access: { id, number } }) => `${id ?? 'lock'} ${number}`}
        renderItem={({ item: { access, warning } }) => (
          <CredentialRow
            icon={way.icon}
            name={access.name}
            times={timesText(method, access)}
            warning={warning && translate(warning)}
            onPress={() =>
              RootNavigator.navigate(way.view, {
                ...{ deviceId: lock.id, type: method, id: access.id, number: access.number },
              })
            }
          />
        )}
        contentContainerStyle={styles.list}
        refreshControl={usePull(ofCloud.reload)}
        ListHeaderComponent={
          <>
            <NoBluetooth />
            {rows.length > 0 ? <OldNews of={ofCloud} /> : null}
            {isReading ? <LoadingView /> : null}
          </>
        }
        ListEmptyComponent={<NoEntries of={ofCloud} text={empty} />}
      />
      {method === CARD && lockSdk.isPresent ? (
        <ModalTTSlockLearnNfcOrFingerPrint
          ref={learning}
          lock={lock}
          method={CARD}
          onSuccess={() => void ofCloud.reload()}
        />
      ) : null}
      <AppActionSheet
        ref={sheet}
        title={translate('slock.howLong')}
        options={[...choices, { text: 'cancel' as const }].map(({ text }) => ({
          text: translate(text),
        }))}
        cancelButtonIndex={choices.length}
        onSelect={(index) => {
          const choice = choices[index];
          if (choice)
            RootNavigator.navigate(KEY_NAME_NAV_SMART_RIVOLOCK_ADD_FUNCTION_SCREEN, {
              ...{ deviceId: lock.id, type: method, typeTimeFunction: choice.lifetime },
            });
        }}
      />
    </ScreenFrame>
  );
}

const styles = {
  buttons: { flexDirection: 'row' },
  list: { flexGrow: 1, padding: space.l, gap: space.m, paddingBottom: 100 },
} as const;
