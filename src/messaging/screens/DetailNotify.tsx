import { useCallback, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { flashMessageShowError } from '../../app/flash';
import type { Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { AppBar } from '../../components/AppBar';
import { AutoHeightWebView } from '../../components/html/AutoHeightWebView';
import { getFullDescriptionByBodyHtmlNew } from '../../components/html/pages';
import { ImageCache } from '../../components/ImageCache';
import { Message } from '../../components/Message';
import { ModalViewerImage } from '../../components/ModalViewerImage';
import { ProgressView } from '../../components/ProgressView';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { TextButton } from '../../components/TextButton';
import { Touch } from '../../components/Touch';
import { ScreenEnd } from '../../components/WindowRoom';
import { getDetailNotify, picturesOf, readOneNotify } from '../notices';
import type { NoticeRecord } from '../slices';

interface DetailNotifyProps {
  /** the notice itself, or where to find it */
  route: { params?: { data?: NoticeRecord | null; id?: Id | null; user_id?: Id } };
}

/** A notice of the maker with all that it says. */
export function DetailNotify({ route }: DetailNotifyProps) {
  const styles = useStyles();
  const { data, id: givenId, user_id } = route.params ?? {};
  const given = data?.id ? data : null;
  const id = given?.id ?? givenId;
  const [fetched, setFetched] = useState<NoticeRecord | null>(null);
  const [isFailed, setFailed] = useState(false);
  const [viewed, setViewed] = useState<number>();
  const notice = given ?? fetched;

  useEffect(() => {
    const user = currentUser();
    if (id && user) readOneNotify(user.token_id, id, user.phone);
  }, [id]);

  const fetchIt = useCallback(async () => {
    if (!id) return;
    setFailed(false);
    try {
      const { data: found } = await getDetailNotify(id, user_id);
      setFetched(found);
      setFailed(!found);
    } catch (error) {
      flashMessageShowError(error);
      setFailed(true);
    }
  }, [id, user_id]);
  const isGiven = !!given;
  useEffect(() => {
    if (!isGiven) fetchIt();
  }, [isGiven, fetchIt]);

  if (!notice) {
    return (
      <View style={styles.screen}>
        <AppBar title={translate('notificationText')} onBackPress />
        {isFailed ? (
          <Message picture={ImageRegistry.noNetwork} text={translate('error_load_data')}>
            <TextButton text={translate('retry')} icon="refresh" onPress={fetchIt} />
          </Message>
        ) : (
          <ProgressView style={styles.loading} />
        )}
      </View>
    );
  }
  const pictures = picturesOf(notice);
  return (
    <ScreenEnd style={styles.screen}>
      <AppBar title={notice.title} onBackPress />
      <ScrollView contentContainerStyle={styles.content}>
        <AutoHeightWebView
          html={getFullDescriptionByBodyHtmlNew(notice.full_content || notice.content)}
          title={notice.title}
        />
        <View style={styles.pictures}>
          {pictures.map((uri, index) => (
            <Touch
              key={uri}
              aria-label={translate('viewer.picture', { num: index + 1, count: pictures.length })}
              onPress={() => setViewed(index)}
            >
              <ImageCache url={{ uri }} resizeMode="contain" showSkeleton style={styles.picture} />
            </Touch>
          ))}
        </View>
      </ScrollView>
      <ModalViewerImage
        isShow={viewed !== undefined}
        setIsShow={() => setViewed(undefined)}
        listImage={pictures.map((url) => ({ url }))}
        index={viewed}
      />
    </ScreenEnd>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
  loading: { flex: 1 },
  content: { padding: space.l, gap: space.l },
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  picture: { width: 100, height: 100, borderRadius: radius.m },
}));
