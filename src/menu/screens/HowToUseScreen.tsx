import { queryOptions, useQuery } from '@tanstack/react-query';
import { useWindowDimensions } from 'react-native';
import { KEY_LIST_VIEW_HOW_TO_USE } from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { FetchedView } from '../../components/fetched/FetchedView';
import { GridView } from '../../components/lists/GridView';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { ImageCache } from '../../components/pictures/ImageCache';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';

interface GuideTopic {
  id: Id;
  name: string;
  /** URL of the picture. */
  image: string;
}

/** Id of the guides about the app; the server also has guides about devices. */
const APP_GUIDES = 6;

const guideTopicsQuery = queryOptions({
  queryKey: ['guideTopics'],
  queryFn: async () =>
    (await RequestClient.get<GuideTopic[] | null>(ApiUrlTable.urlGetListHowToUse(APP_GUIDES)))
      .data ?? [],
});

export function HowToUseScreen() {
  const styles = useStyles();
  const topics = useQuery(guideTopicsQuery);
  return (
    <ScreenFrame title={translate('howToUse')}>
      <FetchedView of={topics} empty={translate('noData')}>
        {(all, refreshControl) => (
          <GridView
            data={all}
            numColumns={2}
            contentContainerStyle={styles.content}
            refreshControl={refreshControl}
            renderItemView={({ item }) => <TopicCard topic={item} />}
          />
        )}
      </FetchedView>
    </ScreenFrame>
  );
}

function TopicCard({ topic }: { topic: GuideTopic }) {
  const styles = useStyles();
  const side = useWindowDimensions().width / 2 - 40;
  return (
    <Touch
      aria-label={topic.name}
      onPress={() =>
        RootNavigator.navigate(KEY_LIST_VIEW_HOW_TO_USE, { id: topic.id, name: topic.name })
      }
      style={[styles.card, { width: side }]}
    >
      <ImageCache url={{ uri: topic.image }} showSkeleton style={{ width: side, height: side }} />
      <TextView text={topic.name} numberOfLines={2} style={styles.name} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  content: { flexGrow: 1, padding: space.m },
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
