import { type Ref, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { formatCountNumber } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { BarButton } from '../../components/pages/BarButton';
import { Sheet, type SheetHandle } from '../../components/sheets/Sheet';
import { SheetTitle } from '../../components/sheets/SheetParts';
import { CommentModal } from './comments/CommentModal';

interface SheetReelCommentModalProps {
  ref?: Ref<Pick<SheetHandle, 'open' | 'close'>>;
  /** the video that is watched */
  videoId: Id | undefined;
  /** the feed keeps the count of its comments itself */
  isFromReelMain?: boolean;
  /** The person has sent a comment, or an answer to one. */
  onAddComment?: () => void;
  /** He has deleted an answer. */
  onRemoveComment?: () => void;
}

/** What people say of a video. */
export function SheetReelCommentModal({ ref, videoId, ...props }: SheetReelCommentModalProps) {
  const styles = useStyles();
  const sheet = useRef<SheetHandle>(null);
  const close = () => sheet.current?.close();
  useImperativeHandle(ref, () => ({ open: () => sheet.current?.open(), close }));
  const count = useAppSelector((state) => state.store.countComment[videoId ?? ''] ?? 0);
  const title = translate('comments.count', { num: formatCountNumber(count) });
  return (
    <Sheet
      ref={sheet}
      label={title}
      style={styles.sheet}
      header={
        <View style={styles.header}>
          <SheetTitle text={title} />
          <View style={styles.close}>
            <BarButton icon="close" label={translate('close')} onPress={close} />
          </View>
        </View>
      }
    >
      {videoId === undefined ? null : (
        <CommentModal key={String(videoId)} videoId={videoId} {...props} />
      )}
    </Sheet>
  );
}

const useStyles = makeStyles(() => ({
  sheet: { height: '75%' },
  header: { width: '100%', alignItems: 'center', paddingBottom: space.xs },
  close: { position: 'absolute', right: space.xs, top: 0 },
}));
