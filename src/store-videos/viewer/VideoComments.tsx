import { type Ref, useImperativeHandle, useRef } from 'react';
import { formatCountNumber } from '../../app/helpers/values';
import type { Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { Sheet, type SheetHandle } from '../../components/sheets/Sheet';
import { SheetTitle } from '../../components/sheets/SheetParts';

export interface SheetReelCommentModalProps {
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
export function SheetReelCommentModal({ ref, videoId }: SheetReelCommentModalProps) {
  const sheet = useRef<SheetHandle>(null);
  useImperativeHandle(ref, () => sheet.current as SheetHandle, []);
  const count = useAppSelector((state) => state.store.countComment[videoId ?? ''] ?? 0);
  const title = translate('comments.count', { num: formatCountNumber(count) });
  return <Sheet ref={sheet} label={title} header={<SheetTitle text={title} />} />;
}
