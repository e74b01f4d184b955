import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { myToken } from '../../app/session';
import { appStore, useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space } from '../../app/theme/tokens';
import { NoEntries } from '../../components/FetchedView';
import { LoadingView } from '../../components/LoadingView';
import { LongList } from '../../components/LongList';
import { PullToRefresh } from '../../components/PullToRefresh';
import { TextView } from '../../components/TextView';
import { usePagedList } from '../../components/usePagedList';
import { VideoSitePlayer } from '../../store/parts/VideoSitePlayer';
import { withPage } from '../../store/slices/videos';
import type { RewardPost } from '../records';
import { setListPost } from '../slices';
import { Preview } from './Preview';
import { getPageOfPosts, POSTS_A_PAGE } from './requests';

interface FlatListSliderViewProps {
  /** only posts with this gift; "" for all */
  typeGift: string;
  onPress: (post: RewardPost) => void;
}

/** Posts with gifts, page by page, below what explains them. */
export function FlatListSliderView({ typeGift, onPress }: FlatListSliderViewProps) {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const posts = useAppSelector((state) => state.post.listPost);
  const list = usePagedList<RewardPost>(withPage, POSTS_A_PAGE);
  const hasAnswer = useRef(false);
  const told = useRef<readonly RewardPost[]>([]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each gift
  useEffect(() => {
    list.start(async (page) => {
      const reply = await getPageOfPosts(myToken(), typeGift, page);
      hasAnswer.current = true;
      return reply;
    });
  }, [typeGift]);
  useEffect(() => {
    // Until then, those of the last visit show.
    if (!hasAnswer.current) return;
    const before = new Set(told.current);
    told.current = list.items;
    const known = new Map(appStore.getState().post.listPost.map((post) => [post.id, post]));
    // What came with an earlier page may have been claimed since.
    dispatch(
      setListPost(list.items.map((post) => (before.has(post) && known.get(post.id)) || post)),
    );
  }, [dispatch, list.items]);

  return (
    <LongList
      data={posts}
      keyExtractor={({ id }) => `${id}newsKey123`}
      contentContainerStyle={styles.page}
      refreshControl={<PullToRefresh refreshing={false} onRefresh={list.again} />}
      onScrollBeginDrag={list.reopen}
      onEndReached={list.more}
      ListHeaderComponent={Guide}
      ListEmptyComponent={
        <NoEntries of={list.of} text={translate('extendedWarrantySetting.noPost')} />
      }
      ListFooterComponent={list.isReadingOn ? <LoadingView /> : null}
      renderItem={({ item }) => <Preview item={item} onPress={onPress} />}
    />
  );
}

function Guide() {
  const styles = useStyles();
  const video = useAppSelector(({ setting }) => setting.dataOther.video_intro_in_posts_share);
  return (
    <View style={styles.guide}>
      <TextView text={translate('extendedWarrantySetting.instructionsGift')} style={styles.text} />
      {typeof video === 'string' ? <VideoSitePlayer link={video} style={styles.video} /> : null}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l },
  guide: { gap: space.m, marginBottom: space.l },
  text: { fontSize: fontSize.body, fontWeight: fontWeight.bold, color: palette.red },
  video: { height: 220, borderRadius: radius.l },
}));
