import { useRef } from 'react';
import { View } from 'react-native';
import type { RoomRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { NotifyBanner } from '../../components/NotifyBanner';
import type { SheetRecord } from '../../components/sheets/AppBottomSheet';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { columns, inRows, TileRow } from '../../components/tiles/TileRow';
import { ItemRoom } from '../../house/parts/ItemRoom';
import { getListRoomWithoutHideRoom } from '../../house/rooms';
import {
  NotifyDeviceReceived,
  NotifyDeviceWarrantyExpired,
  NotifyHouseChangeOwnerReceive,
  NotifyHouseReceived,
  NotifyNotRead,
  NotifyReceivedInviteRfTeam,
  NotifyReceivedThiefGroup,
} from '../notices/strips';
import { HomeList } from '../parts/HomeList';
import { NothingThere } from '../parts/NothingThere';
import type { HomeScreenProps } from '../screens/HomeScreenNew';
import { AppBottomSheetAgencySupport } from '../sheets/AppBottomSheetAgencySupport';
import { useAgent } from '../support';
import { BottomSheetAdd } from './BottomSheetAdd';
import { BottomSheetOptions } from './BottomSheetOptions';
import { CalendarLine } from './CalendarLine';
import { handlePressStoreMain } from './storeShortcut';

const renderLine = ({ item, index }: { item: RoomRecord[]; index: number }) => (
  <TileRow items={item}>
    {(room, column) => <ItemRoom room={room} index={index * columns() + column} />}
  </TileRow>
);

/** The home tab of a house whose rooms are rented out. */
export function HomeScreenNewMotel({ houses }: HomeScreenProps) {
  const rooms = useAppSelector((state) => state.room.room);
  const options = useRef<SheetHandle>(null);
  const additions = useRef<SheetHandle>(null);
  const support = useRef<SheetRecord>({}).current;
  const [agent, loadAgent] = useAgent();
  return (
    <>
      <HomeList
        data={inRows(getListRoomWithoutHideRoom(rooms ?? []))}
        renderItem={renderLine}
        keyExtractor={(row) => row.map(({ id }) => id).join()}
        openSheetHouse={houses.open}
        openSheetOptions={() => options.current?.open()}
        openSheetSupport={() => {
          support.show?.();
          loadAgent();
        }}
        ListEmptyComponent={<NothingThere onAddHouse={houses.add} />}
      >
        <Areas />
        {rooms ? <RoomsHead onAdd={() => additions.current?.open()} /> : null}
      </HomeList>
      <BottomSheetOptions ref={options} />
      <BottomSheetAdd ref={additions} />
      <AppBottomSheetAgencySupport refRBSheet={support} agentInfo={agent} loading={!agent} />
    </>
  );
}

/** What waits for the landlord, and what he has asked to see. */
function Areas() {
  const styles = useStyles();
  const hasCalendar = useAppSelector((state) => state.setting.showCalendar);
  const product = useAppSelector((state) => state.initAppData?.store?.motelProduct);
  return (
    <View style={styles.areas}>
      {hasCalendar ? <CalendarLine /> : null}
      <NotifyHouseChangeOwnerReceive />
      <NotifyHouseReceived />
      <NotifyDeviceReceived />
      <NotifyReceivedThiefGroup />
      <NotifyReceivedInviteRfTeam />
      <NotifyDeviceWarrantyExpired />
      <NotifyNotRead />
      {product ? (
        <NotifyBanner
          icon="store-outline"
          text={translate('motel.product')}
          onPress={() => handlePressStoreMain(product)}
        />
      ) : null}
    </View>
  );
}

function RoomsHead({ onAdd }: { onAdd: () => void }) {
  const styles = useStyles();
  return (
    <View style={styles.rooms}>
      <TextView text={translate('roomManager')} role="heading" style={styles.title} />
      <Touch aria-label={translate('add')} onPress={onAdd} style={styles.add}>
        <IconView icon="plus" iconSize={24} iconStyle={{ margin: 0 }} />
      </Touch>
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  areas: { gap: space.s, marginTop: space.m },
  rooms: { flexDirection: 'row', alignItems: 'center', marginVertical: space.s },
  title: {
    flex: 1,
    marginLeft: space.xs,
    fontSize: fontSize.subtitle,
    fontWeight: fontWeight.bold,
  },
  add: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.item,
  },
}));
