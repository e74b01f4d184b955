import { useDeferredValue, useMemo, useRef } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { IS_MOTEL } from '../../app/constants/houses';
import { equalVal } from '../../app/helpers/values';
import { useAppSelector } from '../../app/store';
import { VoiceView } from '../../messaging/assistant/VoiceView';
import { ModalMkt } from '../../store/parts/ModalMkt';
import { ModalPrizeCode } from '../../store/prizes/ModalPrizeCode';
import { RatingDialogs } from '../../store/ratings/RatingDialogs';
import { useHomeLife, useStartData } from '../life';
import { HomeScreenNewMotel } from '../motel/HomeScreenNewMotel';
import { ModalShowSuggestUpdateInfo } from '../parts/ModalShowSuggestUpdateInfo';
import { HouseSheets, type HouseSheetsHandle } from '../sheets/HouseSheets';
import { ModalSuggestShowATM, ModalSuggestShowDoor } from '../suggestions/HeaderPrompts';
import { HomeScreenNew } from './HomeScreenNew';

/** What runs while the home is there. It draws nothing: what it follows draws no part of the home anew. */
function Life() {
  useHomeLife();
  useStartData();
  return null;
}

/** The home of the current house, whether a family lives in it or its rooms are rented out. */
export function HomeTab() {
  const isMotel = useDeferredValue(
    useAppSelector((state) => equalVal(state.house.house?.is_hostel, IS_MOTEL)),
  );
  const sheets = useRef<HouseSheetsHandle>(null);
  const houses = useMemo<HouseSheetsHandle>(
    () => ({ open: () => sheets.current?.open(), add: () => sheets.current?.add() }),
    [],
  );
  const away = useSharedValue(0);
  const Screen = isMotel ? HomeScreenNewMotel : HomeScreenNew;
  return (
    <>
      <Life />
      <Screen houses={houses} away={away} />
      <VoiceView away={away} />
      {/* They stay while one screen makes way for the other. */}
      <HouseSheets ref={sheets} />
      <ModalShowSuggestUpdateInfo />
      <ModalSuggestShowATM />
      <ModalSuggestShowDoor />
      <ModalMkt displayLocation="home" />
      <ModalPrizeCode />
      <RatingDialogs />
    </>
  );
}
