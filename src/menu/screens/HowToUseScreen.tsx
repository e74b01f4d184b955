import { useCallback, useEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { KEY_LIST_VIEW_HOW_TO_USE } from '../../app/constants/routes';
import { flashMessageShowError } from '../../app/flash';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { GridView } from '../../components/GridView';
import { ImageCache } from '../../components/ImageCache';
import { LoadingView } from '../../components/LoadingView';
import { Message } from '../../components/Message';
import { PullToRefresh } from '../../components/PullToRefresh';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { TextButton } from '../../components/TextButton';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';

/** A subject of the how-to guides. */
export interface GuideTopic {
  id: Id;
  name: string;
  /** address of its picture */
  image: string;
}

/** The guides of the app among all lists of the server. */
const APP_GUIDES = 6;

/** The subjects on which there are guides. */
export function HowToUseScreen() {
  const styles = useStyles();
  const [topics, setTopics] = useState<GuideTopic[]>([]);
  const [state, setState] = useState<'loading' | 'loaded' | 'failed'>('loading');

  const load = useCallback(async () => {
    setState('loading');
    try {
      const { data } = await RequestClient.get<GuideTopic[]>(
        ApiUrlTable.urlGetListHowToUse(APP_GUIDES),
      );
      setTopics(data ?? []);
      setState('loaded');
    } catch (error) {
      flashMessageShowError(error);
      setState('failed');
    }
  }, []);
  useEffect(() => {
    load();
  }, [load]);

  return (
    <ScreenFrame title={translate('howToUse')}>
      <GridView
        data={topics}
        numColumns={2}
        contentContainerStyle={styles.content}
        refreshControl={<PullToRefresh refreshing={state === 'loading'} onRefresh={load} />}
        ListEmptyComponent={
          state === 'loaded' ? (
            <Message picture={ImageRegistry.noData} text={translate('noData')} />
          ) : state === 'failed' ? (
            <Message picture={ImageRegistry.noNetwork} text={translate('error_load_data')}>
              <TextButton text={translate('retry')} icon="refresh" onPress={load} />
            </Message>
          ) : (
            <LoadingView style={styles.loading} />
          )
        }
        renderItemView={({ item }) => <TopicCard topic={item} />}
      />
    </ScreenFrame>
  );
}

function TopicCard({ topic }: { topic: GuideTopic }) {
  const styles = useStyles();
  const side = useWindowDimensions().width / 2 - 40;
  return (
    <Touch
      aria-label={topic.name}
      onPress={() => RootNavigator.navigate(KEY_LIST_VIEW_HOW_TO_USE, { ITEM: topic })}
      style={[styles.card, { width: side }]}
    >
      <ImageCache url={{ uri: topic.image }} showSkeleton style={{ width: side, height: side }} />
      <TextView text={topic.name} numberOfLines={2} style={styles.name} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  content: { flexGrow: 1, padding: space.m },
  loading: { flex: 1 },
  card: {
    flexGrow: 1,
    overflow: 'hidden',
    marginVertical: space.s,
    borderRadius: radius.l,
    backgroundColor: palette.backgroundItemView,
    boxShadow: '0px 1px 6px rgba(0, 0, 0, 0.08)',
  },
  name: { padding: space.m, fontSize: fontSize.body, fontWeight: fontWeight.bold },
}));
