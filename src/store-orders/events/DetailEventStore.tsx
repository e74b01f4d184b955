import { setStringAsync } from 'expo-clipboard';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  errorText,
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../../app/flash';
import type { Id } from '../../app/records';
import { currentUser } from '../../app/session';
import { useAppDispatch } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { pause } from '../../app/waiting';
import { AppButton } from '../../components/AppButton';
import { AutoHeightWebView } from '../../components/html/AutoHeightWebView';
import { LoadingView } from '../../components/LoadingView';
import { TextView } from '../../components/TextView';
import { shareSheet } from '../../platform/shareSheet';
import { Gallery } from '../../store/catalogue/Gallery';
import { getProductByIdIdStore } from '../../store/catalogue/items';
import { LoadAgain } from '../../store/parts/LoadAgain';
import { StoreFrame } from '../../store/parts/StoreAppBar';
import { VideoSitePlayer } from '../../store/parts/VideoSitePlayer';
import { useSharePictures } from '../../store/sharePictures';
import { storeEventSeen } from '../../store/slices';
import { addCodeEventStore, getCodeEventStore, type StoreEvent } from './requests';

/** ms from the end of sharing to the answer of the store */
const SEEN = 1500;

/** A draw of the store. Who shares it gets a code and takes part. */
export function DetailEventStore({ route: { params } }: { route: { params?: { id?: Id } } }) {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const insets = useSafeAreaInsets();
  const id = params?.id ?? '';
  const [event, setEvent] = useState<StoreEvent>();
  const [code, setCode] = useState('');
  const [isLoading, setLoading] = useState(true);
  const [isSharing, setSharing] = useState(false);

  const { pictures } = useSharePictures(
    useMemo(() => event && (event.images ?? []).map(({ src }) => src), [event]),
  );

  const loadCode = useCallback(async () => {
    try {
      const { data } = await getCodeEventStore(currentUser()?.id ?? '', id);
      if (data) setCode(data.code);
    } catch {
      // Sharing again shows it too.
    }
  }, [id]);
  const load = useCallback(async () => {
    setLoading(true);
    try {
      const found = await getProductByIdIdStore(id);
      if (found) setEvent(found);
    } catch (error) {
      flashMessageShowError(error);
    }
    setLoading(false);
  }, [id]);
  useEffect(() => {
    dispatch(storeEventSeen());
    load();
    loadCode();
  }, [dispatch, load, loadCode]);

  const share = async ({ name = '', content }: StoreEvent) => {
    setSharing(true);
    if (content)
      await setStringAsync(content).then(
        () => flashMessageShowSuccess(translate('event.copied')),
        // The pictures and the name can be shared without it.
        () => {},
      );
    const title = name.toUpperCase();
    const what = { title, message: title, pictures };
    if (await shareSheet.open(what).catch(() => false)) {
      await pause(SEEN);
      await takePart();
    } else flashMessageShowWarning(translate('event.notShared'));
    setSharing(false);
  };
  const takePart = async () => {
    try {
      const { messages } = await addCodeEventStore(id);
      await loadCode();
      if (messages) flashMessageShowSuccess(messages);
    } catch (error) {
      flashMessageShowWarning(errorText(error));
    }
  };

  if (!event)
    return (
      <StoreFrame title={translate('store.events')}>
        {isLoading ? (
          <LoadingView style={styles.busy} />
        ) : (
          <LoadAgain text={translate('event.failed')} onReload={load} />
        )}
      </StoreFrame>
    );
  return (
    <StoreFrame hasFoot title={event.name ?? translate('store.events')}>
      <ScrollView contentContainerStyle={styles.page}>
        {event.video_link ? <VideoSitePlayer link={event.video_link} style={styles.video} /> : null}
        {event.post_excerpt ? (
          <View style={styles.text}>
            <AutoHeightWebView html={event.post_excerpt} margin={0} />
          </View>
        ) : null}
        <TextView role="heading" text={translate('event.pictures')} style={styles.heading} />
        <Gallery
          pictures={(event.images ?? []).map(({ src }) => src)}
          height={Math.min(WIDTH_SCREEN, 480) / 2}
        />
        {event.description ? (
          <View style={styles.text}>
            <AutoHeightWebView html={event.description} />
          </View>
        ) : null}
      </ScrollView>
      <View style={[styles.foot, { paddingBottom: insets.bottom + space.m }]}>
        <TextView text={translate(code ? 'event.code' : 'event.noCode')} style={styles.label} />
        {code ? <TextView selectable text={code} style={styles.code} /> : null}
        <AppButton text={translate('share')} loading={isSharing} onPress={() => share(event)} />
      </View>
    </StoreFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  busy: { flex: 1 },
  page: { paddingVertical: space.l, gap: space.m },
  text: { paddingHorizontal: space.l },
  heading: { paddingHorizontal: space.l, fontSize: fontSize.subtitle, fontWeight: fontWeight.bold },
  video: { height: 220 },
  foot: {
    alignItems: 'center',
    gap: space.s,
    padding: space.m,
    borderTopWidth: 1,
    borderTopColor: palette.border,
    backgroundColor: palette.store.bgDetailProduct,
  },
  label: { textAlign: 'center', color: palette.textSubTitle },
  code: { fontSize: fontSize.title, fontWeight: fontWeight.heavy, color: palette.main },
}));
