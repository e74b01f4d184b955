import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { useGoBack } from '../../app/navigation/useGoBack';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { LoadingView } from '../../components/fetched/LoadingView';
import { Message } from '../../components/fetched/Message';
import { GridView } from '../../components/lists/GridView';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ChoiceMark } from '../../components/rows/ChoiceRow';
import { askDevice } from '../../device/ask';
import { getDeviceById } from '../../device/lookup';
import { isThere } from '../../device/maySet';
import { tellSetting } from '../../device/settings';
import { askLamps } from '../commands';
import { DLedCmd } from '../DLedCmd';
import { commandRootOf, indexOfLamp, useLamps } from '../ledNetwork';
import { LampCard } from '../parts/LampCard';

type Route = DeviceRoute<{ groupId: number }>;

/** Says which lamps belong to a group. */
export const GroupDevice = ({ route }: Route) => (
  <IfDevice route={route}>
    {(device) => <Members device={device} group={route.params.groupId} />}
  </IfDevice>
);

/** The members of the group as the network's root tells them; undefined until it has. */
function useMembers(root: DeviceRecord | null, group: number) {
  const [isSilent, setSilent] = useState(false);
  const told = useAppSelector((state) => state.dLed.groupDevices);
  const rootId = root?.id;
  useEffect(() => {
    const device = getDeviceById(rootId);
    if (!device) return;
    const command = DLedCmd.getCmdGetListGroupLed(device, group);
    askDevice({ device, command }).catch(() => setSilent(true));
  }, [rootId, group]);
  const isOwn = told.deviceId === rootId && told.groupId === group;
  return { members: isOwn ? told.groupDevs : undefined, isSilent };
}

function Members({ device, group }: { device: DeviceRecord; group: number }) {
  const goBack = useGoBack();
  const root = commandRootOf(device);
  const { members, isSilent } = useMembers(root, group);
  /** what the person has ticked, once he has ticked something */
  const [ticked, setTicked] = useState<number[]>();
  const chosen = ticked ?? members ?? [];

  const toggle = (index: number) =>
    setTicked(chosen.includes(index) ? chosen.filter((one) => one !== index) : [...chosen, index]);
  const lamps = useLamps(device);
  const [isSaving, setSaving] = useState(false);
  const save = async () => {
    if (!root) return;
    const indexes = lamps.map(indexOfLamp).filter((index) => chosen.includes(index));
    const command = DLedCmd.getCmdEditGroupLed(root, group, indexes);
    setSaving(true);
    const isSet = await tellSetting(root, command, { right: isThere });
    setSaving(false);
    if (!isSet) return;
    askLamps(root);
    goBack();
  };

  return (
    <ScreenFrame
      title={translate('DriverLed.selectDevice')}
      // Without the members that it has, a group would lose them all.
      action={{
        text: translate('save'),
        onPress: () => void save(),
        disabled: !members,
        loading: isSaving,
      }}
    >
      {root && members ? (
        <GridView
          data={lamps}
          numColumns={isIpadOrTablet() ? 3 : 2}
          contentContainerStyle={styles.list}
          itemContainStyle={styles.cell}
          renderItemView={({ item }) => {
            const isChosen = chosen.includes(indexOfLamp(item));
            return (
              <LampCard
                lamp={item}
                root={root}
                role="checkbox"
                aria-checked={isChosen}
                corner={<ChoiceMark isChosen={isChosen} />}
                onPress={() => toggle(indexOfLamp(item))}
              />
            );
          }}
        />
      ) : isSilent || !root ? (
        <Message picture={ImageRegistry.noData} text={translate('DriverLed.connectFail')} />
      ) : (
        <LoadingView style={styles.middle} />
      )}
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  list: { padding: space.m },
  cell: { padding: space.xs },
  middle: { flex: 1 },
});
