export const ja = {
  'cart.empty': 'カートは空です。',
  'cart.noneChosen': '商品を1つ以上選択してください。',
  'cart.total': 'お支払い合計',
  'cart.order': '注文する（%{num}）',
  'cart.remove': '「%{name}」をカートから外す',
  'event.code': '抽選コード',
  'event.noCode': '共有するとコードが届きます',
  'event.copied': '本文をコピーしました。',
  'event.notShared': '共有できませんでした。もう一度お試しください。',
  'event.failed': 'イベントを読み込めませんでした。',
};
