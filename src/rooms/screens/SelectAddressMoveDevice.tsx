import { useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { ApiUrlTable } from '../../app/server/urls';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { ChoiceRow } from '../../components/ChoiceRow';
import { IconView } from '../../components/IconView';
import { MenuItem } from '../../components/MenuItem';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { RightActionIcon } from '../../components/RightActionIcon';
import { ScreenFrame } from '../../components/ScreenFrame';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextView } from '../../components/TextView';
import { fetchListRoom } from '../../device/loading';
import { isOwenHouseRoom } from '../../device/rights';
import { RoomIconView } from '../../house/parts/RoomIconView';
import { post } from '../../house/requests';
import { getListRoomWithoutHideRoom } from '../../house/rooms';
import { type ChosenDevice, getIdDeviceByListDevice, isLinkedToLed } from '../moving';

interface SelectAddressMoveDeviceProps {
  route: { params: { listSelect: readonly ChosenDevice[] } };
}

/** Chooses the house and the room to which devices move. */
export function SelectAddressMoveDevice({ route }: SelectAddressMoveDeviceProps) {
  const { listSelect } = route.params;
  const palette = useTheme();
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const allHouse = useAppSelector((state) => state.house.allHouse) ?? [];
  const houses = allHouse.filter(({ home_role }) => isOwenHouseRoom(home_role));
  const sheet = useRef<SheetHandle>(null);
  const [houseId, setHouseId] = useState<Id>();
  const [roomId, setRoomId] = useState<Id>();
  const house = houses.find(({ id }) => id === houseId) ?? houses[0];
  const rooms = getListRoomWithoutHideRoom(house?.rooms ?? []);
  const room = rooms.find(({ id }) => id === roomId) ?? rooms[0];

  const onSave = async () => {
    if (!room) return;
    if (listSelect.some(isLinkedToLed))
      return flashMessageShowWarning(translate('DriverLed.deviceInConfigLink'));
    const list_device = JSON.stringify(getIdDeviceByListDevice(listSelect));
    // Behind this screen lies the one on which the devices were chosen.
    RootNavigator.pop(2);
    try {
      await post(ApiUrlTable.urlAddDeviceToRoom(), { list_device, room_id: room.id });
      dispatch(fetchListRoom('moved devices'));
      flashMessageShowSuccess(translate('success'));
    } catch (error) {
      flashMessageShowError(error);
    }
  };

  return (
    <ScreenFrame
      title={translate('moveDevice')}
      action={{ text: translate('save'), onPress: onSave, disabled: !room }}
    >
      {house ? (
        <ScrollView contentContainerStyle={styles.page}>
          <TextView
            text={translate('moveDeviceSheet.selectHouse')}
            role="heading"
            style={styles.title}
          />
          <View style={styles.card}>
            <MenuItem
              icon="home-outline"
              iconColor={palette.icon}
              text={house.name}
              right={<RightActionIcon />}
              onPress={() => sheet.current?.open()}
            />
          </View>
          <TextView
            text={translate('moveDeviceSheet.selectRoom')}
            role="heading"
            style={styles.title}
          />
          <View style={styles.card} role="radiogroup">
            {rooms.map((entry) => (
              <ChoiceRow
                key={entry.id}
                role="radio"
                isChosen={entry === room}
                text={entry.name}
                onPress={() => setRoomId(entry.id)}
              >
                <RoomIconView icon={entry.icon} size={24} color={palette.icon} />
              </ChoiceRow>
            ))}
          </View>
        </ScrollView>
      ) : (
        <Message picture={ImageRegistry.noData} text={translate('moveDeviceSheet.noHouse')} />
      )}
      <AppBottomSheetMenu
        ref={sheet}
        title={translate('houseManagement')}
        items={houses.map((entry) => ({
          title: entry.name,
          colorTitle: entry === house ? palette.main : undefined,
          right:
            entry === house ? (
              <IconView isFeather icon="check" iconSize={20} iconColor={palette.main} />
            ) : undefined,
          onPress: () => {
            setHouseId(entry.id);
            setRoomId(undefined);
          },
        }))}
      />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, paddingTop: 0 },
  title: {
    marginTop: space.l,
    marginBottom: space.s,
    fontSize: fontSize.body,
    fontWeight: fontWeight.bold,
  },
  card: { borderRadius: radius.l, overflow: 'hidden', backgroundColor: palette.item },
}));
