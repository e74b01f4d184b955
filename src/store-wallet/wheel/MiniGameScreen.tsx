import { useCallback, useEffect, useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { LoadingView } from '../../components/LoadingView';
import { LoadAgain } from '../../store/parts/LoadAgain';
import { StoreFrame } from '../../store/parts/StoreAppBar';
import { getImageWheelSpin } from '../../store/requests';
import { setDataSpinWheel } from '../../store/slices';
import { SEGMENTS } from './segments';
import { WheelOfFortune } from './WheelOfFortune';

/** The lucky wheel. Its prizes come with the store's front page, which may not have been open yet. */
export function MiniGameScreen() {
  const dispatch = useAppDispatch();
  const prizes = useAppSelector((state) => state.store.spinWheel);
  const [isLoading, setLoading] = useState(true);
  // A prize behind the last segment could not be won, and one that is missing would be.
  const isWhole = prizes.length === SEGMENTS;

  const load = useCallback(async () => {
    setLoading(true);
    try {
      const { data } = await getImageWheelSpin();
      if (data) dispatch(setDataSpinWheel(data));
    } catch (error) {
      flashMessageShowError(error);
    }
    setLoading(false);
  }, [dispatch]);
  useEffect(() => {
    if (!isWhole) load();
  }, [isWhole, load]);

  return (
    <StoreFrame title={translate('wheel.title')}>
      {isWhole ? (
        <WheelOfFortune prizes={prizes} />
      ) : isLoading ? (
        <LoadingView style={{ flex: 1 }} />
      ) : (
        <LoadAgain text={translate('wheel.loadFailed')} onReload={load} />
      )}
    </StoreFrame>
  );
}
