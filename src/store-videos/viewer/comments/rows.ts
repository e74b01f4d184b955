import type { StoreVideoComment } from '../../../store/videoRecords';

/** What stands in the list: comments, the answers that are shown, and below them what shows or hides answers. */
export type CommentListRow =
  | { kind: 'comment' | 'reply'; comment: StoreVideoComment }
  | { kind: 'replies'; comment: StoreVideoComment; isShown: boolean };

/** All in one list, however long, so that only what is in sight is drawn. `shown`: comments with their answers. */
export const rowsOf = (
  comments: readonly StoreVideoComment[],
  shown: ReadonlySet<string>,
): CommentListRow[] =>
  comments.flatMap((comment) => {
    const isShown = shown.has(String(comment.id));
    const replies = isShown ? (comment.reply_comments ?? []) : [];
    const rows: CommentListRow[] = [
      { kind: 'comment', comment },
      ...replies.map((reply) => ({ kind: 'reply' as const, comment: reply })),
    ];
    if (Number(comment.reply_count ?? 0) > 0) rows.push({ kind: 'replies', comment, isShown });
    return rows;
  });

export const keyOf = ({ kind, comment }: CommentListRow) => `${kind} ${comment.id}`;

/** Who has written it. */
export const writerOf = ({ user, user_id, user_name, avatar }: StoreVideoComment) => ({
  id: user?.id ?? user_id,
  name: user?.name ?? user_name,
  avatar: (user ?? { avatar }).avatar,
});
