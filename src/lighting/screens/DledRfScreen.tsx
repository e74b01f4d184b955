import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { ScrollView } from 'react-native';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { myToken } from '../../app/session';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { ModalLearnRf } from '../../components/devices/ModalLearnRf';
import { RemoteRow } from '../../components/devices/RemoteRow';
import { ModalDelete } from '../../components/dialogs/ModalDelete';
import { ModalTextInput } from '../../components/dialogs/ModalTextInput';
import { FetchedView } from '../../components/fetched/FetchedView';
import { filledBy, useFetched } from '../../components/fetched/useFetched';
import { BarButton } from '../../components/pages/BarButton';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { Card } from '../../components/rows/Card';
import { letLearn } from '../../device/askForState';
import {
  type BleRemote,
  hasLowBattery,
  isSameRemote,
  joinServerRemote,
  macOfRemote,
  normalizeMac,
  remotesOf,
  type ServerRemote,
} from '../../device/bleRemotes';
import { getDeviceById } from '../../device/lookup';
import { isThere } from '../../device/maySet';
import { isOwenDevice } from '../../device/rights';
import { orderDevice, tellSetting } from '../../device/settings';
import { DLedCmd } from '../DLedCmd';
import {
  deleteRemoteDevice,
  getListRemoteDevice,
  linkRemoteDevice,
  updateRemoteName,
} from '../remotes';
import { setDledRf } from '../slices';

const DEFAULT_NAME = 'ZEL R6';

/** The remotes that command a LED network. */
export const DledRfScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Remotes device={device} />}</IfDevice>
);

/** The driver tells its remotes into its record. */
const useOwnRemotes = ({ id }: DeviceRecord) =>
  useFetched(
    useCallback(async () => {
      const device = getDeviceById(id);
      return device ? orderDevice({ device, command: DLedCmd.getCmdGetListRemote(device) }) : null;
    }, [id]),
  );

/** The server's list of the remotes, which keeps their names. */
const useServerRemotes = ({ root_id }: DeviceRecord) =>
  useFetched(
    useCallback(async () => {
      const { data } = await getListRemoteDevice(root_id, myToken());
      return Array.isArray(data) ? data : [];
    }, [root_id]),
  );

/** Brings the server's list in line with what the driver says, once it has told all. */
async function matchServer(device: DeviceRecord, list: readonly ServerRemote[]): Promise<boolean> {
  const own = remotesOf(device);
  const missing = own.filter((remote) => !list.some((known) => isSameRemote(known, remote)));
  const gone =
    device.isRemoteBleReady && own.length > 0
      ? list.filter((known) => !own.some((remote) => isSameRemote(known, remote)))
      : [];
  await Promise.allSettled([
    ...missing.map(({ mac }) => linkRemoteDevice(normalizeMac(mac), device.root_id, myToken())),
    ...gone.map(({ mac }) => deleteRemoteDevice(normalizeMac(mac), device.root_id, myToken())),
  ]);
  return missing.length + gone.length > 0;
}

function Remotes({ device }: { device: DeviceRecord }) {
  const styles = useStyles();
  const isOwner = isOwenDevice(device);
  const asked = useOwnRemotes(device);
  const { data: list, reload: load } = useServerRemotes(device);
  const [isLearning, setLearning] = useState(false);
  const [removed, setRemoved] = useState<BleRemote>();
  const [renamed, setRenamed] = useState<BleRemote>();

  const reload = async () => void (await Promise.all([asked.reload(), load()]));

  const macs = remotesOf(device)
    .map(({ mac }) => mac)
    .join();
  const match = useEffectEvent(async () => {
    if (isOwner && list && macs && (await matchServer(device, list))) load();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only other remotes are a reason to compare
  useEffect(() => void match(), [macs, !list]);

  const remotes = remotesOf(device).map((remote) => joinServerRemote(remote, list ?? undefined));

  const learn = () => {
    if (!isThere(device)) return;
    letLearn(device, DLedCmd.getCmdLearnRfLed(device), () => setLearning(false));
    setLearning(true);
  };
  const onDeleteRf = async () => {
    setRemoved(undefined);
    if (!removed) return;
    const command = DLedCmd.getCmdDleteRemote(device, removed.mac);
    // Its answer may not say which one it has forgotten.
    if (await tellSetting(device, command, { right: isThere })) void asked.reload();
  };
  const rename = async (name: string) => {
    const remoteId = renamed?.root_id;
    setRenamed(undefined);
    if (!name.trim()) return flashMessageShowWarning(translate('dataNull'));
    if (remoteId === undefined) return;
    try {
      await updateRemoteName(myToken(), remoteId, name);
    } catch (error) {
      flashMessageShowError(error);
    }
    load();
  };
  const openRename = (remote: BleRemote) =>
    remote.root_id === undefined
      ? flashMessageShowWarning(translate('DriverLed.remoteNotReady'))
      : setRenamed(remote);

  return (
    <ScreenFrame
      title={translate('DriverLed.menuRemoteDled')}
      right={
        isOwner ? (
          <BarButton icon="plus" label={translate('DriverLed.addRemote')} onPress={learn} />
        ) : undefined
      }
    >
      <FetchedView
        of={{ ...filledBy(asked, remotes), reload }}
        empty={translate(isOwner ? 'DriverLed.noRemoteHint' : 'DriverLed.noRemote')}
      >
        {(known, refreshControl) => (
          <ScrollView contentContainerStyle={styles.page} refreshControl={refreshControl}>
            <Card style={styles.card}>
              {known.map((remote) => (
                <RemoteRow
                  key={remote.mac}
                  name={remote.name || DEFAULT_NAME}
                  facts={factsOf(remote)}
                  isBatteryLow={hasLowBattery(remote)}
                  removeLabel={translate('DriverLed.removeRemoteQuestion', {
                    name: remote.name || DEFAULT_NAME,
                  })}
                  onPress={() => openRename(remote)}
                  onRemove={() =>
                    isOwner ? setRemoved(remote) : flashMessageShowWarning(translate('noAdmin'))
                  }
                />
              ))}
            </Card>
          </ScrollView>
        )}
      </FetchedView>
      <Learning device={device} isVisible={isLearning} onHind={() => setLearning(false)} />
      <ModalDelete
        isVisible={!!removed}
        title={translate('DriverLed.removeRemote')}
        message={translate('DriverLed.removeRemoteQuestion', {
          name: removed?.name || (removed && macOfRemote(removed)),
        })}
        onHind={() => setRemoved(undefined)}
        onDelete={onDeleteRf}
      />
      <ModalTextInput
        isVisible={!!renamed}
        title={translate('DriverLed.renameRemote')}
        text={renamed?.name || DEFAULT_NAME}
        inputLabel={translate('name')}
        yesText={translate('save')}
        onHind={() => setRenamed(undefined)}
        onSubmit={rename}
      />
    </ScreenFrame>
  );
}

/** What is known of a remote. */
function factsOf(remote: BleRemote): string[] {
  const { b = 0, v, timeactive, warranty_view } = remote;
  return [
    `ID: ${macOfRemote(remote)}`,
    `${translate('DriverLed.battery')}: ${b}%`,
    `${translate('version')}: ${v ?? '-'}`,
    timeactive
      ? `${translate('DriverLed.activated')}: ${timeactive}`
      : translate('DriverLed.notActivated'),
    warranty_view
      ? `${translate('DriverLed.warranty')}: ${warranty_view}`
      : translate('DriverLed.noWarranty'),
  ];
}

/** Stands until the driver has taken a remote. The one that reports itself meanwhile is welcome. */
function Learning(props: { device: DeviceRecord; isVisible: boolean; onHind: () => void }) {
  const { device, isVisible, onHind } = props;
  const found = useAppSelector((state) => state.dLed.dledRfId);
  const { id, responseRemote } = device;
  const end = useEffectEvent(onHind);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the driver's answer about the remote ends it
  useEffect(() => end(), [responseRemote]);
  useEffect(() => {
    const driver = getDeviceById(id);
    if (isVisible && found && driver)
      void tellSetting(driver, DLedCmd.getCmdResultAddRemote(driver, found, 1), { right: isThere });
  }, [isVisible, found, id]);
  useEffect(() => {
    if (isVisible) return () => void appStore.dispatch(setDledRf(null));
  }, [isVisible]);

  return (
    <ModalLearnRf
      isVisible={isVisible}
      title={translate('DriverLed.addRemote')}
      hint={translate('DriverLed.popupSupportRF')}
      onHind={onHind}
    />
  );
}

const useStyles = makeStyles(() => ({
  page: { flexGrow: 1, padding: space.l },
  card: { alignItems: 'stretch', borderRadius: radius.l, paddingVertical: space.xs },
}));
