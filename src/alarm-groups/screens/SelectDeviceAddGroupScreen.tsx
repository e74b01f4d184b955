import { useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { getColorIconDevice } from '../../components/deviceColors';
import { GridView } from '../../components/GridView';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextView } from '../../components/TextView';
import { columns } from '../../components/tiles/TileRow';
import { checkOnline } from '../../device/DeviceStatus';
import { isSwitchTurnOn } from '../../device/state';
import { DeviceChoice } from '../../rooms/parts/DeviceChoice';
import { getListThiefDevice, setDevices, type ThiefTeam } from '../thiefTeams';

interface SelectDeviceProps {
  route: {
    params:
      | { ITEM: ThiefTeam; refreshTeam: () => Promise<void> }
      /** chosen for a group that the user is about to join */
      | {
          listDeviceSelected: readonly DeviceRecord[];
          setListDeviceSelected: (devices: readonly DeviceRecord[]) => void;
        };
  };
}

async function save(
  { ITEM, refreshTeam }: { ITEM: ThiefTeam; refreshTeam: () => Promise<void> },
  chosen: readonly DeviceRecord[],
  offered: readonly DeviceRecord[],
) {
  try {
    await setDevices(ITEM, chosen, offered);
    flashMessageShowSuccess(translate('success'));
    await refreshTeam();
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** Chooses which of his anti-theft alarms the user brings into a group. */
export function SelectDeviceAddGroupScreen({ route: { params } }: SelectDeviceProps) {
  const palette = useTheme();
  const [offered] = useState(() => getListThiefDevice());
  const [chosen, setChosen] = useState<readonly DeviceRecord[]>(() =>
    offered.filter(({ id }) =>
      'ITEM' in params
        ? params.ITEM.device_team.some(({ device_id }) => equalVal(device_id, id))
        : params.listDeviceSelected.some((device) => device.id === id),
    ),
  );
  const toggle = (device: DeviceRecord) =>
    setChosen(
      chosen.includes(device) ? chosen.filter((one) => one !== device) : [...chosen, device],
    );
  const finish = () => {
    if ('ITEM' in params) {
      if (chosen.length === 0) return flashMessageShowWarning(translate('noDeviceSelect'));
      save(params, chosen, offered);
    } else params.setListDeviceSelected(chosen);
    RootNavigator.goBack();
  };
  return (
    <ScreenFrame
      title={translate('addNewDeviceToUserGroup')}
      action={{ text: translate('save'), disabled: offered.length === 0, onPress: finish }}
    >
      <GridView
        data={offered}
        numColumns={columns()}
        itemContainStyle={styles.cell}
        contentContainerStyle={styles.grid}
        ListEmptyComponent={
          <Message picture={ImageRegistry.noData} text={translate('thiefGroup.noDevice')} />
        }
        renderItemView={({ item }) => (
          <DeviceChoice device={item} isChosen={chosen.includes(item)} onPress={() => toggle(item)}>
            {isSwitchTurnOn(item) ? (
              <TextView
                text={translate('rada.hasPerson')}
                numberOfLines={1}
                style={[
                  styles.status,
                  { color: checkOnline(item) ? getColorIconDevice(item) : palette.textWarning },
                ]}
              />
            ) : null}
          </DeviceChoice>
        )}
      />
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  grid: { flexGrow: 1, paddingHorizontal: space.m },
  cell: { padding: space.xs },
  status: { fontSize: fontSize.caption },
});
