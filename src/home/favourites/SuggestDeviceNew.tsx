import { useMemo, useState } from 'react';
import { View } from 'react-native';
import { nonAccentVietnamese } from '../../app/helpers/values';
import type { DeviceRecord, RoomRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { LongList } from '../../components/LongList';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { SearchBox } from '../../components/SearchBox';
import { TextView } from '../../components/TextView';
import { inRows, TileRow } from '../../components/tiles/TileRow';
import { filterListDeviceRoot } from '../../device/helpers';
import { ItemDeviceSuggest } from './ItemDeviceSuggest';

type Line = { key: string; room: string } | { key: string; devices: DeviceRecord[] };

/** The rooms with those of their devices whose name holds the text; the others are left out. */
export function linesOf(rooms: readonly RoomRecord[], text: string): Line[] {
  const wanted = nonAccentVietnamese(text.trim());
  return rooms.flatMap(({ id, name, devices }) => {
    const found = filterListDeviceRoot(devices).filter((device) =>
      nonAccentVietnamese(device.name).includes(wanted),
    );
    if (!found.length) return [];
    const tiles = inRows(found).map((row) => ({ key: row[0]?.id ?? '', devices: row }));
    return [{ key: `room ${id}`, room: name }, ...tiles];
  });
}

interface SuggestDeviceNewProps {
  rooms: readonly RoomRecord[];
  chosen: ReadonlySet<string>;
  onToggle: (id: string) => void;
}

/** Chooses devices, room by room. */
export function SuggestDeviceNew({ rooms, chosen, onToggle }: SuggestDeviceNewProps) {
  const styles = useStyles();
  const [searchQuery, setSearchQuery] = useState('');
  const lines = useMemo(() => linesOf(rooms, searchQuery), [rooms, searchQuery]);
  return (
    <>
      <SearchBox
        placeholder={translate('searchDevice')}
        value={searchQuery}
        onChangeText={setSearchQuery}
        style={styles.search}
      />
      <LongList
        data={lines}
        extraData={chosen}
        keyExtractor={({ key }) => key}
        getItemType={(line) => ('room' in line ? 'room' : 'devices')}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={styles.list}
        ListEmptyComponent={
          <View style={styles.empty}>
            <ImageRegistry.notFound width={140} />
            <TextView
              text={translate('favourites.noneFound', { text: searchQuery.trim() })}
              style={styles.emptyText}
            />
          </View>
        }
        renderItem={({ item }) =>
          'room' in item ? (
            <TextView text={item.room} role="heading" style={styles.room} />
          ) : (
            <TileRow items={item.devices}>
              {(device) => (
                <ItemDeviceSuggest
                  device={device}
                  form="choose"
                  isChosen={chosen.has(device.id)}
                  onPress={onToggle}
                />
              )}
            </TileRow>
          )
        }
      />
    </>
  );
}

const useStyles = makeStyles((palette) => ({
  search: { marginHorizontal: space.m, marginTop: space.s, backgroundColor: palette.item },
  list: { paddingHorizontal: space.m, paddingBottom: space.xl },
  room: {
    marginTop: space.l,
    marginBottom: space.s,
    marginLeft: space.xs,
    fontSize: fontSize.body,
    fontWeight: fontWeight.bold,
  },
  empty: { alignItems: 'center', gap: space.s, paddingTop: space.xxl },
  emptyText: { fontSize: fontSize.body, textAlign: 'center', color: palette.textSubTitle },
}));
