import { useContext, useDeferredValue, useMemo, useRef } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { IS_MOTEL } from '../../app/constants/houses';
import { equalVal } from '../../app/helpers/values';
import { useAppSelector } from '../../app/store';
import { Covered } from '../../components/pages/covered';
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
  const isMotel = useAppSelector((state) => equalVal(state.house.house?.is_hostel, IS_MOTEL));
  const isDrawnAsMotel = useDeferredValue(isMotel);
  const isCovered = useContext(Covered);
  const sheets = useRef<HouseSheetsHandle>(null);
  const houses = useMemo<HouseSheetsHandle>(
    () => ({ open: () => sheets.current?.open(), add: () => sheets.current?.add() }),
    [],
  );
  const away = useSharedValue(0);
  const Screen = isDrawnAsMotel ? HomeScreenNewMotel : HomeScreenNew;
  return (
    <>
      <Life />
      {/* The screen that makes way does not take up the other house any more. */}
      <Covered value={isCovered || isMotel !== isDrawnAsMotel}>
        <Screen houses={houses} away={away} />
      </Covered>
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
