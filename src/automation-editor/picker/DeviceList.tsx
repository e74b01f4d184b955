import { type ReactElement, useMemo, useState } from 'react';
import { View } from 'react-native';
import { nonAccentVietnamese } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { LongList } from '../../components/LongList';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { SearchBox } from '../../components/SearchBox';
import { TextView } from '../../components/TextView';
import { filterListDeviceRoot } from '../../device/helpers';
import { getListRoomWithoutHideRoom } from '../../house/rooms';

type Line = { key: string; room: string } | { key: string; device: DeviceRecord };

interface DeviceListProps {
  /** `TYPE` of the picker */
  type: string;
  isOffered: (device: DeviceRecord) => boolean;
  /** redraws the rows when it changes */
  chosen: unknown;
  renderDevice: (device: DeviceRecord) => ReactElement;
  /** what else can be added; it stands above the rooms while nobody searches */
  above?: ReactElement;
}

/** The devices of the house that can be picked, room by room. */
export function DeviceList(props: DeviceListProps) {
  const { type, isOffered, chosen, renderDevice, above } = props;
  const styles = useStyles();
  const [text, setText] = useState('');
  // What is offered does not change under the person's finger.
  const [rooms] = useState(() =>
    getListRoomWithoutHideRoom(appStore.getState().room.room ?? []).map((room) => ({
      ...room,
      devices: filterListDeviceRoot(room.devices, type).filter(isOffered),
    })),
  );
  const lines = useMemo(() => {
    const wanted = nonAccentVietnamese(text.trim());
    return rooms.flatMap(({ id, name, devices }): Line[] => {
      const found = devices.filter((device) => nonAccentVietnamese(device.name).includes(wanted));
      if (found.length === 0) return [];
      return [
        { key: `room ${id}`, room: name },
        ...found.map((device) => ({ key: device.id, device })),
      ];
    });
  }, [rooms, text]);
  if (rooms.every(({ devices }) => devices.length === 0))
    return (
      <>
        {above ? <View style={styles.list}>{above}</View> : null}
        <Message picture={ImageRegistry.noData} text={translate('picker.nothing')} />
      </>
    );
  return (
    <>
      <SearchBox
        placeholder={translate('searchDevice')}
        value={text}
        onChangeText={setText}
        style={styles.search}
      />
      <LongList
        data={lines}
        extraData={chosen}
        keyExtractor={({ key }) => key}
        getItemType={(line) => ('room' in line ? 'room' : 'device')}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={styles.list}
        ListHeaderComponent={text.trim() ? undefined : above}
        ListEmptyComponent={
          <Message picture={ImageRegistry.notFound} text={translate('search.none')} />
        }
        renderItem={({ item }) =>
          'room' in item ? (
            <TextView text={item.room} role="heading" style={styles.room} />
          ) : (
            <View style={styles.row}>{renderDevice(item.device)}</View>
          )
        }
      />
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  search: { marginHorizontal: space.l, marginVertical: space.s, backgroundColor: palette.item },
  list: { paddingHorizontal: space.l, paddingBottom: space.xl },
  room: {
    marginTop: space.l,
    marginBottom: space.s,
    marginLeft: space.xs,
    fontSize: fontSize.body,
    fontWeight: fontWeight.bold,
  },
  row: {
    marginBottom: space.xs,
    overflow: 'hidden',
    borderRadius: radius.l,
    backgroundColor: palette.item,
  },
}));
