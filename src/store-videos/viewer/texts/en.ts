export const en = {
  'comments.count': 'Comments (%{num})',
  'comments.none': 'No comments yet',
  'comments.beFirst': 'Be the first to write one!',
  'comments.loadingMore': 'Loading more comments...',
  'comments.end': 'These were all comments.',
  'comments.showReplies': 'Show answers (%{num})',
  'comments.hideReplies': 'Hide answers',
  'comments.reply': 'Answer',
  'comments.replyTo': 'Answer to %{name}',
  'comments.cancelReply': 'Don’t answer',
  'comments.write': 'Write a comment...',
  'comments.actions': 'Your comment',
  'comments.delete': 'Delete the comment',
  'comments.deleteText': 'Do you really want to delete this comment?',
};

type English = typeof en;
declare module '../../../app/texts/translate' {
  interface TextTable extends English {}
}
