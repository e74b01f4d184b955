import { FlashList } from '@shopify/flash-list';
import { useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isIpadOrTablet } from '../../app/helpers/phone';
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
import { ItemRoom } from '../../house/parts/ItemRoom';
import { getListRoomWithoutHideRoom } from '../../house/rooms';
import { HomeHeader } from '../header/HomeHeader';
import { RenderBotScreen } from '../header/RenderBotScreen';
import {
  NotifyDeviceReceived,
  NotifyDeviceWarrantyExpired,
  NotifyHouseChangeOwnerReceive,
  NotifyHouseReceived,
  NotifyNotRead,
  NotifyReceivedInviteRfTeam,
  NotifyReceivedThiefGroup,
} from '../notices/strips';
import { ConnectionLine } from '../parts/ConnectionLine';
import { NothingThere } from '../parts/NothingThere';
import { useHomeRefresh } from '../parts/refresh';
import type { HomeScreenProps } from '../screens/HomeScreenNew';
import { AppBottomSheetAgencySupport } from '../sheets/AppBottomSheetAgencySupport';
import { type AgentInfo, loadAgentInfo } from '../support';
import { BottomSheetAdd } from './BottomSheetAdd';
import { BottomSheetOptions } from './BottomSheetOptions';
import { CalendarLine } from './CalendarLine';
import { handlePressStoreMain } from './storeShortcut';

const renderRoom = ({ item, index }: { item: RoomRecord; index: number }) => (
  <ItemRoom room={item} index={index} style={{ padding: space.xs }} />
);

/** The home tab of a house whose rooms are rented out. */
export function HomeScreenNewMotel({ houses, collectionSuggestRef }: HomeScreenProps) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  const rooms = useAppSelector((state) => state.room.room);
  const options = useRef<SheetHandle>(null);
  const additions = useRef<SheetHandle>(null);
  const support = useRef<SheetRecord>({}).current;
  const [agent, setAgent] = useState<AgentInfo>();

  const openSupport = () => {
    support.show?.();
    if (!agent)
      loadAgentInfo().then(
        (info) => setAgent(info ?? {}),
        () => setAgent({}),
      );
  };
  return (
    <View style={[styles.screen, { paddingTop: insets.top }]}>
      <FlashList
        data={getListRoomWithoutHideRoom(rooms ?? [])}
        renderItem={renderRoom}
        keyExtractor={({ id }) => String(id)}
        numColumns={isIpadOrTablet() ? 4 : 2}
        contentContainerStyle={styles.content}
        ListHeaderComponent={
          <View style={styles.head}>
            <HomeHeader
              openSheetOptions={() => options.current?.open()}
              openSheetSupport={openSupport}
              openSheetHouse={houses.open}
            />
            <RenderBotScreen />
            <ConnectionLine />
            <Areas />
            <RoomsHead count={rooms?.length} onAdd={() => additions.current?.open()} />
          </View>
        }
        ListEmptyComponent={<NothingThere onAddHouse={houses.add} />}
        refreshControl={useHomeRefresh(collectionSuggestRef)}
      />
      <BottomSheetOptions ref={options} />
      <BottomSheetAdd ref={additions} />
      <AppBottomSheetAgencySupport refRBSheet={support} agentInfo={agent} loading={!agent} />
    </View>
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

function RoomsHead({ count, onAdd }: { count?: number; onAdd: () => void }) {
  const styles = useStyles();
  if (!count) return null;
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
  screen: { flex: 1, backgroundColor: palette.background },
  content: { paddingTop: space.s, paddingHorizontal: space.s, paddingBottom: space.xl },
  head: { paddingHorizontal: space.xs },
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
