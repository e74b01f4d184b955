import type { en } from './en';

export const ja: typeof en = {
  'comments.count': 'コメント%{num}件',
  'comments.none': 'コメントはまだありません',
  'comments.beFirst': '最初のコメントを書いてみましょう',
  'comments.loadingMore': 'コメントを読み込んでいます…',
  'comments.end': 'コメントは以上です',
  'comments.showReplies': '返信を見る（%{num}件）',
  'comments.hideReplies': '返信を隠す',
  'comments.reply': '返信',
  'comments.replyTo': '%{name}さんに返信',
  'comments.cancelReply': '返信をやめる',
  'comments.write': 'コメントを書く…',
  'comments.actions': '自分のコメント',
  'comments.delete': 'コメントを削除',
  'comments.deleteText': 'このコメントを削除しますか？',
};
