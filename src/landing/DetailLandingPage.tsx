import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { isTextEmpty } from '../app/helpers/values';
import type { Id } from '../app/records';
import { translate } from '../app/texts/translate';
import { makeStyles } from '../app/theme/theme';
import { space } from '../app/theme/tokens';
import { AppButton } from '../components/AppButton';
import { LoadingView } from '../components/LoadingView';
import { LongList } from '../components/LongList';
import { Message } from '../components/Message';
import { ImageRegistry } from '../components/pictures/ImageRegistry';
import { TextView } from '../components/TextView';
import { StoreFrame } from '../store/parts/StoreAppBar';
import { BlockRenderer } from './blocks/BlockRenderer';
import { inOrder } from './blocks/values';
import type { LandingBlock, LandingPageDetail } from './records';
import { getDetailLandingPage, isAccepted } from './requests';

/** The page with this id. What was there before stays until the next one has come. */
function useLandingPage(id: Id | null | undefined) {
  const [info, setInfo] = useState<LandingPageDetail['info']>();
  const [blocks, setBlocks] = useState<LandingBlock[]>([]);
  const [isLoading, setLoading] = useState(true);
  const [error, setError] = useState('');
  const [round, setRound] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new round asks again
  useEffect(() => {
    if (isTextEmpty(id)) return;
    /** nobody waits for the page before it any more */
    let isCurrent = true;
    setLoading(true);
    setError('');
    const load = async () => {
      try {
        const reply = await getDetailLandingPage(id);
        if (!isCurrent) return;
        if (isAccepted(reply)) {
          setInfo(reply.data?.info);
          setBlocks(inOrder(reply.data?.blocks));
        } else setError(reply.message || translate('has_an_error'));
      } catch {
        if (isCurrent) setError(translate('error_load_data'));
      }
      if (isCurrent) setLoading(false);
    };
    load();
    return () => {
      isCurrent = false;
    };
  }, [id, round]);
  return { info, blocks, isLoading, error, again: () => setRound(round + 1) };
}

interface DetailLandingPageProps {
  route: { params?: { id?: Id } };
}

/** What the store advertises on a page of its own. */
export function DetailLandingPage({ route: { params } }: DetailLandingPageProps) {
  const styles = useStyles();
  const { info, blocks, isLoading, error, again } = useLandingPage(params?.id);
  return (
    <StoreFrame title={info?.title || translate('landing.detail')}>
      {isLoading ? (
        <View style={styles.busy}>
          <LoadingView />
          <TextView text={translate('loading')} />
        </View>
      ) : error ? (
        <Message picture={ImageRegistry.alertLottie} text={error}>
          <AppButton text={translate('retry')} onPress={again} />
        </Message>
      ) : (
        <LongList
          data={blocks}
          keyExtractor={(_, index) => String(index)}
          getItemType={({ block_type }) => block_type}
          ListEmptyComponent={<Message picture={ImageRegistry.noData} text={translate('noData')} />}
          // A block keeps what the person has done with it: it never becomes another one.
          renderItem={({ item, index }) => <BlockRenderer key={index} block={item} />}
        />
      )}
    </StoreFrame>
  );
}

const useStyles = makeStyles(() => ({
  busy: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m },
}));
