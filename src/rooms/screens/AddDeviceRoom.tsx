import { useState } from 'react';
import { RefreshControl, StyleSheet, View } from 'react-native';
import { DEFAULT_ROOM } from '../../app/constants/houses';
import { flashMessageShowWarning } from '../../app/flash';
import { isIpadOrTablet } from '../../app/helpers/phone';
import { equalVal } from '../../app/helpers/values';
import { currentHouse } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { GridView } from '../../components/GridView';
import { IconView } from '../../components/IconView';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { SearchBox } from '../../components/SearchBox';
import { Touch } from '../../components/Touch';
import { filterListDeviceRoot } from '../../device/helpers';
import { Message } from '../../house/parts/Message';
import { ALLOWED_ROOT_TYPES, hasDeviceInRoom } from '../../house/rentedRooms';
import { addDeviceRoom } from '../../house/rooms';
import { DeviceCard } from '../parts/DeviceCard';
import type { RoomRoute } from '../parts/IfRoom';
import { RoomFrame } from '../parts/RoomFrame';
import { useGoBack, useRoomColor } from '../useRoom';

/** The devices that nobody has put into a room yet. */
const devicesWithoutRoom = () =>
  appStore.getState().room.room?.findLast((room) => equalVal(room.default_room, DEFAULT_ROOM))
    ?.devices ?? [];

/** Moves devices into a room. */
export function AddDeviceRoom({ route }: RoomRoute) {
  const { room } = route.params;
  const palette = useTheme();
  const goBack = useGoBack();
  const [devices, setDevices] = useState(devicesWithoutRoom);
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const [searchText, setSearchText] = useState('');
  const [isSaving, setSaving] = useState(false);

  const words = searchText.trim() ? searchText.toLowerCase() : '';
  const found = devices.filter(({ name }) => name.toLowerCase().includes(words));

  const load = () => {
    setDevices(devicesWithoutRoom());
    setChosen([]);
  };
  const toggle = (id: string) =>
    setChosen(chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id]);
  const save = async () => {
    const moved = devices.filter(({ id }) => chosen.includes(id));
    if (moved.length === 0) return flashMessageShowWarning(translate('deviceSelectedNull'));
    if (
      moved.some(({ root_type }) => ALLOWED_ROOT_TYPES.includes(root_type)) &&
      hasDeviceInRoom(currentHouse(), room.id, ALLOWED_ROOT_TYPES)
    )
      return flashMessageShowWarning(translate('motel.roomHasATMorElM'));
    setSaving(true);
    await addDeviceRoom(
      moved.map(({ id }) => id),
      room.id,
      goBack,
    );
    setSaving(false);
  };

  return (
    <RoomFrame
      title={translate('selectDevice')}
      color={useRoomColor(room)}
      action={{ text: translate('addToRoom'), onPress: save, loading: isSaving }}
    >
      <SearchBox
        placeholder={translate('searchDevice')}
        value={searchText}
        onChangeText={setSearchText}
        style={[styles.search, { backgroundColor: palette.item }]}
      />
      <GridView
        data={filterListDeviceRoot(found)}
        numColumns={isIpadOrTablet() ? 4 : 2}
        contentContainerStyle={styles.list}
        itemContainStyle={styles.cell}
        keyboardShouldPersistTaps="handled"
        refreshControl={
          <RefreshControl
            refreshing={false}
            onRefresh={load}
            colors={[palette.main]}
            tintColor={palette.main}
          />
        }
        ListEmptyComponent={
          <Message
            picture={ImageRegistry.noData}
            text={translate(words ? 'search.none' : 'noDeviceToAdd')}
          />
        }
        renderItemView={({ item }) => {
          const isChosen = chosen.includes(item.id);
          return (
            <Touch
              role="checkbox"
              aria-checked={isChosen}
              aria-label={item.name}
              onPress={() => toggle(item.id)}
              style={styles.choice}
            >
              <DeviceCard device={item}>
                <View style={styles.tick}>
                  <IconView
                    icon={isChosen ? 'check-circle' : 'checkbox-blank-circle-outline'}
                    iconSize={24}
                    iconColor={isChosen ? palette.main : palette.iconDeviceOffline}
                    iconStyle={styles.icon}
                  />
                </View>
              </DeviceCard>
            </Touch>
          );
        }}
      />
    </RoomFrame>
  );
}

const styles = StyleSheet.create({
  search: { marginHorizontal: space.m, marginBottom: space.s },
  list: { flexGrow: 1, paddingHorizontal: space.s, paddingBottom: space.xl },
  cell: { padding: space.xs },
  choice: { width: '100%' },
  tick: { position: 'absolute', top: space.m, right: space.m },
  icon: { margin: 0 },
});
