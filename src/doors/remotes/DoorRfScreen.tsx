import { useCallback, useEffect, useRef, useState } from 'react';
import { ScrollView } from 'react-native';
import { flashMessageShowError, flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { BarButton } from '../../components/BarButton';
import { Card } from '../../components/Card';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { Message } from '../../components/Message';
import { ModalDelete } from '../../components/ModalDelete';
import { ModalTextInput } from '../../components/ModalTextInput';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { RemoteRow } from '../../components/RemoteRow';
import { ScreenFrame } from '../../components/ScreenFrame';
import { AppActionSheet } from '../../components/sheets/AppActionSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import {
  type BleRemote,
  hasLowBattery,
  joinServerRemote,
  macOfRemote,
  remotesOf,
  type ServerRemote,
} from '../../device/bleRemotes';
import { FunctionCustom } from '../../device/FunctionCustom';
import { mayTellSetting } from '../../device/maySet';
import { getListRemoteControl } from '../../device/requests';
import { isOwenDevice } from '../../device/rights';
import { DoorCmd } from '../commands';
import { sendToDoor } from '../control';
import type { RfRemoteEntry } from '../replies';
import { LearnAtDoor, LearnAtGate, type RemoteSort } from './LearnRemote';
import {
  askForRemotes,
  isDoor,
  nameBleRemote,
  nameRadioRemote,
  nameWithDoor,
  radioRemotesOf,
  removeBleRemote,
  removeRadioRemote,
  takesRadio,
} from './remotes';

/** the most that the controller of a gate keeps */
const MAX_AT_GATE = 8;

/** The remotes that command a door or a gate. */
export const DoorRfScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Remotes device={device} />}</IfDevice>
);

/** One remote in the list, whatever it talks over. */
interface Listed {
  key: string;
  name: string | undefined;
  defaultName: string;
  id: string;
  facts: string[];
  isBatteryLow: boolean;
  rename: (name: string) => Promise<boolean>;
  remove: () => void;
}

const radioEntry = (device: DeviceRecord, { serial, vlow, name }: RfRemoteEntry): Listed => ({
  key: `radio ${serial}`,
  name,
  defaultName: translate('door.radioRemote'),
  id: String(serial),
  facts: [`RF ID: ${serial}`],
  isBatteryLow: !!Number(vlow),
  rename: (text) => nameRadioRemote(device, serial, text),
  remove: () => removeRadioRemote(device, serial),
});

function bleEntry(door: DeviceRecord, remote: BleRemote): Listed {
  const { b = 0, v, name, timeactive, warranty_view } = remote;
  const mac = macOfRemote(remote);
  return {
    key: mac,
    name: name || nameWithDoor(door, remote),
    defaultName: 'ZEL R4',
    id: mac,
    facts: [
      `ID: ${mac}`,
      `${translate('door.remoteBattery')}: ${b}%`,
      `${translate('version')}: ${v ?? '-'}`,
      ...(timeactive && warranty_view
        ? [
            `${translate('infoDevice.activationDate')}: ${timeactive}`,
            `${translate('infoDevice.warrantyTime')}: ${warranty_view}`,
          ]
        : []),
    ],
    isBatteryLow: hasLowBattery(remote),
    rename: (text) => nameBleRemote(door, remote, text),
    remove: () => removeBleRemote(door, remote),
  };
}

function Remotes({ device }: { device: DeviceRecord }) {
  const styles = useStyles();
  const isOwner = isOwenDevice(device);
  const { root_id } = device;
  const [known, setKnown] = useState<ServerRemote[]>();
  const [removed, setRemoved] = useState<Listed>();
  const [renamed, setRenamed] = useState<Listed>();
  const [fault, setFault] = useState<string>();

  const loadNames = useCallback(async () => {
    try {
      const { data } = await getListRemoteControl(root_id, currentUser()?.token_id ?? '');
      setKnown(Array.isArray(data) ? data : []);
    } catch (error) {
      flashMessageShowError(error);
    }
  }, [root_id]);
  useEffect(() => void loadNames(), [loadNames]);

  const remotes = [
    ...radioRemotesOf(device).map((remote) => radioEntry(device, remote)),
    ...remotesOf(device).map((remote) => bleEntry(device, joinServerRemote(remote, known))),
  ];

  const closeRename = () => {
    setFault(undefined);
    setRenamed(undefined);
  };
  const rename = async (name: string) => {
    if (!name.trim()) return setFault(translate('dataNull'));
    if (await renamed?.rename(name)) loadNames();
    closeRename();
  };
  return (
    <ScreenFrame
      title={translate('door.remotes')}
      right={isOwner ? <AddRemote device={device} /> : undefined}
    >
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={
          <PullToRefresh
            refreshing={false}
            onRefresh={() => {
              askForRemotes(device);
              loadNames();
            }}
          />
        }
      >
        {remotes.length > 0 ? (
          <Card style={styles.card}>
            {remotes.map((remote) => (
              <RemoteRow
                key={remote.key}
                name={remote.name || remote.defaultName}
                facts={remote.facts}
                isBatteryLow={remote.isBatteryLow}
                removeLabel={translate('door.areYouRemoveRf', {
                  itemSelect: remote.name || remote.id,
                })}
                onPress={() => setRenamed(remote)}
                onRemove={() =>
                  isOwner ? setRemoved(remote) : flashMessageShowWarning(translate('noAdmin'))
                }
              />
            ))}
          </Card>
        ) : (
          <Message
            picture={ImageRegistry.noData}
            text={translate(isOwner ? 'door.supportRF' : 'door.noRfAdmin')}
          />
        )}
      </ScrollView>
      <ModalDelete
        isVisible={!!removed}
        title={translate('door.removeRf')}
        message={translate('door.areYouRemoveRf', { itemSelect: removed?.name || removed?.id })}
        onHind={() => setRemoved(undefined)}
        onDelete={() => {
          removed?.remove();
          setRemoved(undefined);
        }}
      />
      <ModalTextInput
        isVisible={!!renamed}
        title={translate('door.setNameRf')}
        text={renamed?.name}
        inputLabel={translate('door.nameRf')}
        yesText={translate('save')}
        errMessage={fault}
        keepTextAfterSubmit
        onHind={closeRename}
        onSubmit={rename}
      />
    </ScreenFrame>
  );
}

/** The button that adds a remote, with all that it opens. */
function AddRemote({ device }: { device: DeviceRecord }) {
  const sheet = useRef<SheetHandle>(null);
  const [sort, setSort] = useState<RemoteSort>();
  const [isAtGate, setAtGate] = useState(false);

  const learn = (chosen: RemoteSort) => {
    // A door that takes no other remotes learns them by the same command.
    const isRadio = chosen === 'radio' || FunctionCustom.isTypeDoorNameZELR4(device.root_type);
    sendToDoor(device, isRadio ? DoorCmd.learnRemote(device) : DoorCmd.learnBleRemote(device));
    setSort(chosen);
  };
  const add = () => {
    if (!mayTellSetting(device)) return;
    if (isDoor(device)) {
      if (takesRadio(device)) sheet.current?.open();
      else learn('bluetooth');
    } else if ((device.listRf?.length ?? 0) >= MAX_AT_GATE)
      flashMessageShowWarning(translate('maxRfText'));
    else setAtGate(true);
  };
  const end = () => {
    setSort(undefined);
    // A remote over Bluetooth is known by what the door lists.
    if (sort === 'bluetooth') sendToDoor(device, DoorCmd.getBleRemotes(device));
  };
  const sorts: RemoteSort[] = ['radio', 'bluetooth'];
  return (
    <>
      <BarButton icon="plus" label={translate('door.addRemote')} onPress={add} />
      {isDoor(device) ? (
        <>
          <AppActionSheet
            ref={sheet}
            title={translate('door.addRemote')}
            options={[
              { text: translate('door.radioRemote') },
              { text: translate('door.bluetoothRemote') },
              { text: translate('cancel') },
            ]}
            cancelButtonIndex={sorts.length}
            onSelect={(index) => {
              const chosen = sorts[index];
              if (chosen) learn(chosen);
            }}
          />
          <LearnAtDoor door={device} sort={sort} onEnd={end} />
        </>
      ) : (
        <LearnAtGate gate={device} isVisible={isAtGate} onHind={() => setAtGate(false)} />
      )}
    </>
  );
}

const useStyles = makeStyles(() => ({
  page: { flexGrow: 1, padding: space.l },
  card: { alignItems: 'stretch', borderRadius: radius.l, paddingVertical: space.xs },
}));
