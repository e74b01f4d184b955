import { useEffect, useEffectEvent, useState } from 'react';
import { ImageBackground, StyleSheet, View } from 'react-native';
import { KEY_NAME_SORT_ROOM } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, RoomRecord } from '../../app/records';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { getBackground } from '../../app/theme/background';
import { size } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { TOUCH } from '../../app/theme/tokens';
import { AppBar } from '../../components/AppBar';
import { IconView } from '../../components/IconView';
import { LoadingView } from '../../components/LoadingView';
import { TextButton } from '../../components/TextButton';
import { Touch } from '../../components/Touch';
import { LanCmd } from '../../device/frames/LanCmd';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from '../../device/helpers';
import { controlDeviceLan } from '../../device/lan/connection';
import { fetchListRoom } from '../../device/loading';
import { getStateDeviceList } from '../../device/stateRound';
import { ListRoom } from '../parts/ListRoom';
import { Message } from '../parts/Message';
import { ModalAddRoom } from '../parts/ModalAddRoom';

/** A few devices of each room, enough to see at a glance whether it is reached. */
export const devicesToAsk = (rooms: readonly RoomRecord[]): DeviceRecord[] =>
  rooms
    .flatMap(({ devices }) => devices.slice(0, devices.length === 4 ? 4 : 3))
    .filter(({ gatewayv2 }) => !gatewayv2);

/** The rooms of the current house. */
export function RoomScreenNew() {
  const dispatch = useAppDispatch();
  const rooms = useAppSelector((state) => state.room.room);
  const isLoading = useAppSelector((state) => state.room.isFetch);
  const themeName = useAppSelector((state) => state.theme.name);
  const [isAdding, setAdding] = useState(false);
  const [isAsking, setAsking] = useState(false);

  const askStates = () => {
    const devices = devicesToAsk(rooms ?? []);
    const behindGateway = devices.findLast(isDeviceLanSupportNewCodeUpdateBluetooth);
    if (behindGateway) controlDeviceLan(behindGateway, LanCmd.cmdGetStateOnOff());
    setAsking(true);
    getStateDeviceList(devices, () => setAsking(false));
  };
  // Every answer changes the rooms: only other rooms or devices are a reason to ask again.
  const content = rooms
    ?.map(({ id, devices }) => [id, devices.map((device) => device.id)])
    .join(';');
  const contentChanged = useEffectEvent(askStates);
  useEffect(() => {
    if (content) contentChanged();
  }, [content]);

  return (
    <ImageBackground source={getBackground(themeName)} style={styles.screen}>
      <AppBar
        title={translate('roomManager')}
        right={
          <View style={styles.buttons}>
            <BarButton
              icon="cog-outline"
              label={translate('sortRoom')}
              onPress={() => RootNavigator.navigate(KEY_NAME_SORT_ROOM)}
            />
            <BarButton icon="plus" label={translate('addRoom')} onPress={() => setAdding(true)} />
          </View>
        }
      />
      {rooms ? (
        <ListRoom
          rooms={rooms}
          isRefreshing={isAsking}
          onRefresh={askStates}
          empty={<Message icon="door" text={translate('noRoom')} />}
        />
      ) : isLoading ? (
        <LoadingView style={styles.middle} />
      ) : (
        <Message icon="cloud-off-outline" text={translate('error_load_data')}>
          <TextButton
            text={translate('retry')}
            icon="refresh"
            onPress={() => dispatch(fetchListRoom('rooms tab'))}
          />
        </Message>
      )}
      <ModalAddRoom isVisible={isAdding} onHind={() => setAdding(false)} />
    </ImageBackground>
  );
}

interface BarButtonProps {
  icon: string;
  label: string;
  onPress: () => void;
}

const BarButton = ({ icon, label, onPress }: BarButtonProps) => (
  <Touch aria-label={label} onPress={onPress} style={styles.button}>
    <IconView
      icon={icon}
      iconSize={size(24)}
      iconColor={useTheme().iconBack}
      iconStyle={styles.icon}
    />
  </Touch>
);

const styles = StyleSheet.create({
  screen: { flex: 1 },
  middle: { flex: 1 },
  buttons: { flexDirection: 'row' },
  button: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  icon: { margin: 0 },
});
