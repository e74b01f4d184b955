import { useDeferredValue, useEffect, useEffectEvent, useState } from 'react';
import { ImageBackground, StyleSheet, View } from 'react-native';
import { KEY_NAME_SORT_ROOM } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, RoomRecord } from '../../app/records';
import { appStore, useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { getBackground } from '../../app/theme/background';
import { AppButton } from '../../components/buttons/AppButton';
import { LoadingView } from '../../components/fetched/LoadingView';
import { Message } from '../../components/fetched/Message';
import { AppBar } from '../../components/pages/AppBar';
import { BarButton } from '../../components/pages/BarButton';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { LanCmd } from '../../device/frames/LanCmd';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../../device/helpers/abilities';
import { controlDeviceLan } from '../../device/lan/connection';
import { fetchListRoom } from '../../device/loading';
import { isMemberOfSharedHouse } from '../../device/rights';
import { getStateDeviceList } from '../../device/stateRound';
import { ListRoom } from '../parts/ListRoom';
import { ModalAddHouseNew } from '../parts/ModalAddHouseNew';
import { ModalAddRoom } from '../parts/ModalAddRoom';
import { MODAL_ADD_HOUSE, MODAL_MANAGE_HOUSE, ModalManageHouse } from '../parts/ModalManageHouse';
import { NoHouse } from '../parts/NoHouse';
import { useRooms } from '../useRooms';

/** A few devices of each room, enough to see at a glance whether it is reached. */
export const devicesToAsk = (rooms: readonly RoomRecord[]): DeviceRecord[] =>
  rooms
    .flatMap(({ devices }) => devices.slice(0, devices.length === 4 ? 4 : 3))
    .filter(({ gatewayv2 }) => !gatewayv2);

/** The rooms of the current house. */
export function RoomScreenNew() {
  const dispatch = useAppDispatch();
  // All rooms of another house are drawn in small pieces.
  const rooms = useDeferredValue(useRooms());
  const isLoading = useAppSelector((state) => state.room.isFetch);
  const hasHouse = useAppSelector((state) => !!state.house.house);
  // The rooms of a shared house are its owner's business.
  const mayChange = useAppSelector(
    ({ house: { house } }) => !!house && !isMemberOfSharedHouse(house),
  );
  const themeName = useAppSelector((state) => state.theme.name);
  const [isAdding, setAdding] = useState(false);
  const [modal, setModal] = useState(0);
  const [isAsking, setAsking] = useState(false);

  const askStates = () => {
    const devices = devicesToAsk(appStore.getState().room.room ?? []);
    const behindGateway = devices.findLast(isDeviceLanSupportNewCodeUpdateBluetooth);
    if (behindGateway) controlDeviceLan(behindGateway, LanCmd.cmdGetStateOnOff());
    setAsking(true);
    getStateDeviceList(devices, () => setAsking(false));
  };
  const onRefresh = () => {
    dispatch(fetchListRoom('rooms tab'));
    askStates();
  };
  const roomsChanged = useEffectEvent(askStates);
  useEffect(() => {
    if (rooms?.length) roomsChanged();
  }, [rooms]);

  return (
    <ImageBackground
      source={getBackground(themeName)}
      style={styles.screen}
      imageStyle={styles.picture}
    >
      <AppBar
        title={translate('roomManager')}
        buttons={2}
        left={
          <BarButton
            icon="home-city-outline"
            label={translate('house.change')}
            onPress={() => setModal(MODAL_MANAGE_HOUSE)}
          />
        }
        right={
          mayChange ? (
            <View style={styles.buttons}>
              <BarButton
                icon="cog-outline"
                label={translate('editRoomNew')}
                onPress={() => RootNavigator.navigate(KEY_NAME_SORT_ROOM)}
              />
              <BarButton icon="plus" label={translate('addRoom')} onPress={() => setAdding(true)} />
            </View>
          ) : undefined
        }
      />
      {rooms ? (
        <ListRoom
          rooms={rooms}
          isRefreshing={isAsking}
          onRefresh={onRefresh}
          empty={
            hasHouse ? (
              <Message picture={ImageRegistry.noData} text={translate('noRoom')} />
            ) : (
              <NoHouse />
            )
          }
        />
      ) : isLoading ? (
        <LoadingView style={styles.middle} />
      ) : (
        <Message picture={ImageRegistry.noNetwork} text={translate('error_load_data')}>
          <AppButton
            text={translate('retry')}
            onPress={() => dispatch(fetchListRoom('rooms tab'))}
          />
        </Message>
      )}
      <ModalManageHouse
        isVisible={modal === MODAL_MANAGE_HOUSE}
        hideModal={() => setModal(0)}
        onAdd={() => setModal(MODAL_ADD_HOUSE)}
      />
      <ModalAddHouseNew
        isVisible={modal === MODAL_ADD_HOUSE}
        isShowGMT
        onHind={() => setModal(0)}
      />
      <ModalAddRoom isVisible={isAdding} onHind={() => setAdding(false)} />
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  picture: { width: '100%', height: '100%' },
  middle: { flex: 1 },
  buttons: { flexDirection: 'row' },
});
