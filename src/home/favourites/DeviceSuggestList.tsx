import { memo, useEffect, useEffectEvent } from 'react';
import { appStore, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { FIRST_TAB } from '../../components/pages/TwoTabView';
import { TILE_HEIGHT } from '../../components/tiles/TileFrame';
import { getStateDeviceList } from '../../device/stateRound';
import { Placeholders, SectionHead } from './SectionHead';

/** Asks the favourites how they are, but for those whose answer is awaited already. */
function askFavourites() {
  const { device, room } = appStore.getState();
  const awaited = new Set(room.rootStatus);
  const others = (device.deviceSuggest ?? []).filter(({ id }) => !awaited.has(id));
  if (others.length > 0) getStateDeviceList(others);
}

/**
 * The head of the favourite devices. Their tiles are lines of the home screen's list: of some hundred only
 * those in sight are there.
 */
export const DeviceSuggestList = memo(() => {
  const isLoading = useAppSelector((state) => state.setting.loadingBannerNotify);
  const ids = useAppSelector(({ device }) => device.deviceSuggest?.map(({ id }) => id).join());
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
        isEmpty={ids === '' && !isLoading}
      />
      {isLoading ? <Placeholders height={TILE_HEIGHT} /> : null}
    </>
  );
});
