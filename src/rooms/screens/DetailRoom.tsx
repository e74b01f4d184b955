import { ScrollView, StyleSheet } from 'react-native';
import { DEFAULT_ROOM } from '../../app/constants/houses';
import { KEY_NAME_ADD_DEVICE_ROOM } from '../../app/constants/routes';
import { equalVal } from '../../app/helpers/values';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { RoomRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { AppButton } from '../../components/buttons/AppButton';
import { Message } from '../../components/fetched/Message';
import { PullToRefresh } from '../../components/fetched/PullToRefresh';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ListDevice } from '../../components/tiles/ListDevice';
import { filterListDeviceRoot } from '../../device/rights/pickers';
import { isMemberOfSharedHouse } from '../../device/rights/rights';
import { AppbarDetailRoomImage } from '../parts/AppbarDetailRoomImage';
import { IfRoom, type RoomRoute } from '../parts/IfRoom';
import { ToggleAllButtons } from '../parts/ToggleAllButtons';
import { useRoomStates } from '../useRoomStates';

export const DetailRoom = ({ route }: RoomRoute) => (
  <IfRoom route={route}>{(room) => <OpenRoom room={room} />}</IfRoom>
);

function OpenRoom({ room }: { room: RoomRecord }) {
  const [isPolling, onRefresh] = useRoomStates(room.devices);
  return (
    <AppbarDetailRoomImage room={room}>
      {room.devices.length === 0 ? (
        <EmptyRoom room={room} />
      ) : (
        <ScrollView
          contentContainerStyle={styles.list}
          refreshControl={<PullToRefresh refreshing={isPolling} onRefresh={onRefresh} />}
        >
          <ToggleAllButtons devices={room.devices} />
          <ListDevice data={filterListDeviceRoot(room.devices)} />
        </ScrollView>
      )}
    </AppbarDetailRoomImage>
  );
}

/**
 * The default room contains all devices that are in no other room, so users can't add devices to it. In a shared house,
 * only the owner can add devices.
 */
const EmptyRoom = ({ room }: { room: RoomRecord }) =>
  equalVal(room.default_room, DEFAULT_ROOM) ? (
    <Message picture={ImageRegistry.noData} text={translate('emptyDefaultRoom')} />
  ) : (
    <Message picture={ImageRegistry.noData} text={translate('emptyRoom')}>
      {isMemberOfSharedHouse() ? null : (
        <AppButton
          text={translate('pressAddDevice')}
          onPress={() => RootNavigator.navigate(KEY_NAME_ADD_DEVICE_ROOM, { roomId: room.id })}
        />
      )}
    </Message>
  );

const styles = StyleSheet.create({
  list: { paddingTop: space.s, paddingHorizontal: space.s, paddingBottom: space.xxxl },
});
