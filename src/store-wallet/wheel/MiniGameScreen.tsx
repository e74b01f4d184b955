import type { RootState } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { FetchedView } from '../../components/fetched/FetchedView';
import { useLoaded } from '../../components/fetched/useFetched';
import { StoreFrame } from '../../store/parts/StoreAppBar';
import { loadWheel } from '../../store/requests';
import { SEGMENTS } from './segments';
import { WheelOfFortune } from './WheelOfFortune';

/** A prize behind the last segment could not be won, and one that is missing would be. */
const wholeWheel = ({ store: { spinWheel } }: RootState) =>
  spinWheel?.length === SEGMENTS ? spinWheel : null;

/** The lucky wheel. Its prizes come with the store's front page, which may not have been open yet. */
export function MiniGameScreen() {
  const prizes = useLoaded(wholeWheel, loadWheel);
  return (
    <StoreFrame title={translate('wheel.title')}>
      <FetchedView of={prizes}>{(known) => <WheelOfFortune prizes={known} />}</FetchedView>
    </StoreFrame>
  );
}
