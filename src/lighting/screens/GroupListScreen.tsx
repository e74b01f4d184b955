import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { KEY_DRIVER_LED_GROUP_DETAIL } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { radius, space } from '../../app/theme/tokens';
import { Card } from '../../components/Card';
import { type DeviceRoute, IfDevice } from '../../components/IfDevice';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { ScreenFrame } from '../../components/ScreenFrame';
import { getDeviceById } from '../../device/lookup';
import { askLamps } from '../commands';
import { groupFlags } from '../groups';
import { commandRootOf } from '../ledNetwork';
import { nameOfGroup } from '../parts/SceneTile';

/** ms before the network of a screen that comes to the front is asked */
const SOON = 300;

/** Asks a network which of its groups have lamps, whenever the screen comes to the front. */
export function useGroups({ id }: DeviceRecord): readonly number[] {
  useFocusEffect(
    useCallback(() => {
      const root = commandRootOf(getDeviceById(id));
      if (root) askLamps(root, SOON);
    }, [id]),
  );
  const rootId = commandRootOf(getDeviceById(id))?.id ?? id;
  return useAppSelector((state) => groupFlags(state, rootId));
}

/** The groups of a LED network, each to be given its lamps. */
export const GroupListScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Groups device={device} />}</IfDevice>
);

function Groups({ device }: { device: DeviceRecord }) {
  const flags = useGroups(device);
  return (
    <ScreenFrame title={translate('DriverLed.groupManager')}>
      <ScrollView contentContainerStyle={styles.page}>
        <Card style={styles.card}>
          {flags.map((hasLamps, id) => (
            <MenuItem
              key={nameOfGroup(id)}
              icon="lightbulb-group-outline"
              text={nameOfGroup(id)}
              sub={translate(hasLamps ? 'DriverLed.hasDevice' : 'DriverLed.noDevice')}
              right={<RightActionIcon />}
              onPress={() =>
                RootNavigator.navigate(KEY_DRIVER_LED_GROUP_DETAIL, {
                  deviceId: device.id,
                  group: { id, name: nameOfGroup(id) },
                })
              }
            />
          ))}
        </Card>
      </ScrollView>
    </ScreenFrame>
  );
}

const styles = StyleSheet.create({
  page: { padding: space.l, paddingBottom: space.xxxl },
  card: { alignItems: 'stretch', borderRadius: radius.l, paddingVertical: space.xs },
});
