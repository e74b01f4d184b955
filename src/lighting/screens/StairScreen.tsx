import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { ScrollView } from 'react-native';
import { confirm } from '../../app/alert';
import { flashMessageShowError } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { FetchedView, usePull } from '../../components/fetched/FetchedView';
import { LoadingViewSmall } from '../../components/fetched/LoadingViewSmall';
import { filledBy, useFetched } from '../../components/fetched/useFetched';
import { IconView } from '../../components/IconView';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { ModalDelayMos } from '../../components/pickers/ModalDelayMos';
import { Card } from '../../components/rows/Card';
import { MenuItem } from '../../components/rows/MenuItem';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { getOcsBatterySensor } from '../../components/tiles/battery';
import { askDevice } from '../../device/ask';
import { DeviceStatus } from '../../device/DeviceStatus';
import { getDeviceById, getDeviceListByRootID } from '../../device/lookup';
import { orderDevice } from '../../device/settings';
import { updateDevices } from '../../device/slices/room';
import type { LinkedSwitch } from '../../firmware/chips';
import { StairCmd } from '../StairCmd';
import type { LinkedMotionSensor } from '../stairReplies';

/** What is linked with a stair switch, as data. */
interface LinkSort<T> {
  linked: 'listDeviceLink' | 'listMotionSensorDeviceLink';
  waiting: 'devicesPeddingLink' | 'sensorDevicesPeddingLink';
  list: () => string;
  link: (id: string) => string;
  remove: (id: string) => string;
  row: (props: LinkRowProps<T>) => ReactNode;
}

interface LinkRowProps<T> {
  device: DeviceRecord;
  entry: T;
  /** at the end of the row */
  right: ReactNode;
  /** Tells the switch something about the entry; true when it agreed. */
  tell: (command: string) => Promise<boolean>;
}

const switches: LinkSort<LinkedSwitch> = {
  linked: 'listDeviceLink',
  waiting: 'devicesPeddingLink',
  list: StairCmd.getCmdListDeviceLink,
  link: StairCmd.getCmdConfigDeviceLink,
  remove: StairCmd.getCmdRemoveDeviceLink,
  row: SwitchRow,
};
const motionSensors: LinkSort<LinkedMotionSensor> = {
  linked: 'listMotionSensorDeviceLink',
  waiting: 'sensorDevicesPeddingLink',
  list: StairCmd.getCmdListMotionDeviceLink,
  link: StairCmd.getCmdConfigDeviceMotionSensorLink,
  remove: StairCmd.getCmdRemoveSensorMotionDeviceLink,
  row: MotionSensorRow,
};

/** The further switches of a stair switch. */
export const StairScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Links device={device} sort={switches} />}</IfDevice>
);
/** Its motion sensors. */
export const MotionStairScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Links device={device} sort={motionSensors} />}</IfDevice>
);

/** ms for which a device that wants to be linked is offered */
const OFFERED = 30_000;

/** What waits is only true for a moment. */
function forgetWaiting({ root_id }: DeviceRecord, waiting: LinkSort<unknown>['waiting']) {
  const channels = getDeviceListByRootID(root_id);
  for (const channel of channels) channel[waiting] = [];
  appStore.dispatch(updateDevices(channels));
}

interface LinksProps<T> {
  device: DeviceRecord;
  sort: LinkSort<T>;
}

function Links<T extends { id: string }>({ device, sort }: LinksProps<T>) {
  const palette = useTheme();
  const styles = useStyles();
  const { id: deviceId } = device;
  // The switch tells its list into its record.
  const asked = useFetched(
    useCallback(async () => {
      const stairs = getDeviceById(deviceId);
      return stairs ? orderDevice({ device: stairs, command: sort.list() }) : null;
    }, [deviceId, sort]),
  );
  useEffect(() => {
    const forget = () => {
      const stairs = getDeviceById(deviceId);
      if (stairs) forgetWaiting(stairs, sort.waiting);
    };
    const timer = setInterval(forget, OFFERED);
    return () => {
      clearInterval(timer);
      forget();
    };
  }, [deviceId, sort]);

  /** ids about which the switch has been told something that it has not answered yet */
  const [busy, setBusy] = useState<string[]>([]);
  const tell = async (id: string, command: string) => {
    setBusy((ids) => [...ids, id]);
    const isDone = await askDevice({ device, command }).then(
      ({ result = 1 }) => result === 1,
      () => false,
    );
    setBusy((ids) => ids.filter((other) => other !== id));
    if (!isDone) flashMessageShowError(translate('Stair.refused'));
    return isDone;
  };
  const remove = async (id: string) => {
    const isSure = await confirm({
      title: translate('Stair.remove', { id }),
      message: translate('Stair.removeQuestion'),
      ok: translate('delete'),
      cancel: translate('cancel'),
    });
    if (isSure) tell(id, sort.remove(id));
  };

  const newest = device[sort.waiting]?.at(-1);
  const linked = (device[sort.linked] ?? []) as unknown as T[];
  return (
    <ScreenFrame title={device.name}>
      <ScrollView contentContainerStyle={styles.page} refreshControl={usePull(asked.reload)}>
        <TextView text={translate('Stair.waiting')} role="heading" style={styles.title} />
        {newest === undefined ? (
          <TextView text={translate('Stair.noneWaiting')} style={styles.hint} />
        ) : (
          <Card style={styles.card}>
            <MenuItem
              icon="link-variant-plus"
              text={newest}
              sub={translate('Stair.tapToLink')}
              disabled={busy.includes(newest)}
              right={busy.includes(newest) ? <LoadingViewSmall /> : undefined}
              onPress={() => tell(newest, sort.link(newest))}
            />
          </Card>
        )}
        <TextView text={translate('Stair.linked')} role="heading" style={styles.title} />
        <FetchedView
          isPart
          of={filledBy(asked, linked)}
          empty={<TextView text={translate('Stair.noneLinked')} style={styles.hint} />}
        >
          {(entries) => (
            <Card style={styles.card}>
              {entries.map((entry) => (
                <sort.row
                  key={entry.id}
                  device={device}
                  entry={entry}
                  tell={(command) => tell(entry.id, command)}
                  right={
                    busy.includes(entry.id) ? (
                      <LoadingViewSmall />
                    ) : (
                      <Touch
                        aria-label={translate('Stair.remove', { id: entry.id })}
                        onPress={() => remove(entry.id)}
                        hitSlop={6}
                      >
                        <IconView icon="trash-can-outline" iconColor={palette.red} />
                      </Touch>
                    )
                  }
                />
              ))}
            </Card>
          )}
        </FetchedView>
      </ScrollView>
    </ScreenFrame>
  );
}

const versionText = (version: unknown) => `${translate('version')}: ${version ?? '-'}`;

function SwitchRow({ entry, right }: LinkRowProps<LinkedSwitch>) {
  const palette = useTheme();
  const isOnline = entry.online === 1;
  return (
    <MenuItem
      icon="light-switch"
      iconColor={isOnline ? palette.main : palette.iconDeviceOffline}
      text={entry.id}
      sub={translate(isOnline ? 'online' : 'offline')}
      sub2={versionText(entry.ver)}
      right={right}
    />
  );
}

/** Bluetooth firmware of stair switches from which the sensors keep their delay themselves. */
const SENSORS_KEEP_DELAY = 240813;

function MotionSensorRow({ device, entry, right, tell }: LinkRowProps<LinkedMotionSensor>) {
  const [isOpen, setOpen] = useState(false);
  const { id, bat = 0, t_d: delay = 0 } = entry;
  const isOld = Number(device.verBLE) < SENSORS_KEEP_DELAY;
  const battery = getOcsBatterySensor({
    battery: bat,
    status: DeviceStatus.DEVICE_ONLINE_LAST_VER_ESP,
  } as unknown as DeviceRecord);
  const save = (seconds: number) =>
    tell(StairCmd.getCmdSetDelaySensorMotionDeviceLink(seconds, id));
  return (
    <>
      <MenuItem
        icon="motion-sensor"
        text={id}
        sub={isOld ? `${battery}\n${translate('Stair.delay', { seconds: delay })}` : battery}
        sub2={versionText(isOld ? entry.ver : entry.v)}
        right={right}
        onPress={isOld ? () => setOpen(true) : undefined}
      />
      <ModalDelayMos
        isVisible={isOpen}
        value={delay}
        onHind={() => setOpen(false)}
        onSubmit={save}
      />
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, gap: space.m },
  title: { fontSize: fontSize.subtitle, fontWeight: fontWeight.bold },
  hint: { fontSize: fontSize.body, color: palette.textSubTitle },
  card: { alignItems: 'stretch', borderRadius: radius.l, paddingVertical: space.xs },
}));
