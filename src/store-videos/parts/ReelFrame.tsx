import { type ReactNode, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { radius, space } from '../../app/theme/tokens';
import { LoadingView } from '../../components/fetched/LoadingView';
import { BarButton } from '../../components/pages/BarButton';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { ProductDetailBottomSheet } from '../../store/product/ProductDetailBottomSheet';
import { VideoDownloadModal } from '../download/VideoDownloadModal';
import type { ItemReelProps } from '../reel/ItemReelScreen';
import { OVER_VIDEO } from '../reel/ReelButton';
import { SheetReelCommentModal } from '../viewer/VideoComments';

/** What the frame gives to each page. */
type PageProps = Pick<
  ItemReelProps,
  'height' | 'activeVideoId' | 'openCommentSheet' | 'setIdProduct' | 'setVisible'
>;

interface ReelFrameProps {
  /** the video that shows */
  activeVideoId: Id | undefined;
  /** the feed of all videos, not those of one tag */
  isFeed?: boolean;
  isReadingOn: boolean;
  /** points, where it is known beforehand; the videos then show at once */
  knownHeight?: number;
  /** The person has commented on the video that shows. */
  onAddComment?: () => void;
  /** Draws the videos. Their height is 0 until it is known. */
  children: (page: PageProps) => ReactNode;
}

/** A screen of videos, with the way back and all that opens above a video. */
export function ReelFrame(props: ReelFrameProps) {
  const { activeVideoId, isFeed, isReadingOn, knownHeight = 0, onAddComment, children } = props;
  const styles = useStyles();
  const { top } = useSafeAreaInsets();
  const comments = useRef<SheetHandle>(null);
  const [height, setHeight] = useState(knownHeight);
  const [product, setProduct] = useState<Id>();
  const [isProductShown, setProductShown] = useState(false);
  const download = useAppSelector(({ store }) =>
    isFeed ? store.infoDownload : store.infoDownloadFromTag,
  );
  return (
    <View
      style={styles.screen}
      // Browsers give no height to what is covered.
      onLayout={({ nativeEvent }) => setHeight((known) => nativeEvent.layout.height || known)}
    >
      {children({
        ...{ height, activeVideoId },
        openCommentSheet: () => comments.current?.open(),
        setIdProduct: setProduct,
        setVisible: setProductShown,
      })}
      {isReadingOn ? <LoadingView style={styles.more} /> : null}
      <View style={[styles.back, { top: top + space.s }]}>
        <BarButton
          icon="chevron-left"
          color="#FFFFFF"
          label={translate('back')}
          onPress={RootNavigator.goBack}
        />
      </View>
      <ProductDetailBottomSheet
        visible={isProductShown}
        id={product}
        onClose={() => setProductShown(false)}
      />
      <SheetReelCommentModal
        ref={comments}
        videoId={activeVideoId}
        isFromReelMain={isFeed}
        onAddComment={onAddComment}
      />
      <VideoDownloadModal visible={download.isShowModal} url={download.url} />
    </View>
  );
}

const useStyles = makeStyles(({ store }) => ({
  screen: { flex: 1, backgroundColor: store.backgroundColor },
  back: {
    position: 'absolute',
    left: space.m,
    borderRadius: radius.round,
    backgroundColor: OVER_VIDEO,
  },
  more: { position: 'absolute', bottom: space.s, alignSelf: 'center' },
}));
