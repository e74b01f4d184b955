import { memo, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { FIRST_TAB } from '../../components/TwoTabView';
import { ItemDevice } from '../../components/tiles/ItemDevice';
import { TILE_HEIGHT } from '../../components/tiles/TileFrame';
import { TAG_DEVICE_ITEM_SUGGEST } from '../../device/listeners';
import { getStateDeviceList } from '../../device/stateRound';
import { columns } from '../rows';
import { Placeholders, SectionHead } from './SectionHead';

/** Asks the favourites how they are, but for those whose answer is awaited already. */
function askFavourites() {
  const { device, room } = appStore.getState();
  const awaited = new Set(room.rootStatus);
  const others = device.deviceSuggest.filter(({ id }) => !awaited.has(id));
  if (others.length > 0) getStateDeviceList(others);
}

/**
 * The head of the favourite devices. Their tiles are lines of the home screen's list: of some hundred only
 * those in sight are there.
 */
export const DeviceSuggestList = memo(() => {
  const isLoading = useAppSelector((state) => state.setting.loadingBannerNotify);
  const ids = useAppSelector(({ device }) => device.deviceSuggest.map(({ id }) => id).join());
  useAppSelector((state) => state.setting.language);
  const ask = useEffectEvent(askFavourites);
  useEffect(() => {
    if (ids) ask();
  }, [ids]);
  return (
    <>
      <SectionHead
        title={translate('equipmentUsed')}
        tab={FIRST_TAB}
        isEmpty={!ids && !isLoading}
      />
      {isLoading ? <Placeholders height={TILE_HEIGHT} /> : null}
    </>
  );
});

/** Favourites side by side. */
export const FavouriteTiles = ({ devices }: { devices: readonly DeviceRecord[] }) => (
  <View style={{ flexDirection: 'row', gap: space.s, marginBottom: space.s }}>
    {Array.from({ length: columns() }, (_, at) => {
      const device = devices[at];
      return (
        <View key={device?.id ?? at} style={{ flex: 1 }}>
          {device ? <ItemDevice device={device} tag={TAG_DEVICE_ITEM_SUGGEST} /> : null}
        </View>
      );
    })}
  </View>
);
