export const ja = {
  'cart.empty': 'カートは空です。',
  'cart.noneChosen': '商品を1つ以上選択してください。',
  'cart.total': 'お支払い合計',
  'cart.order': '注文する（%{num}）',
  'cart.remove': '「%{name}」をカートから外す',
};
