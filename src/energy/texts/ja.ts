export const ja = {
  messageNotifyEnergyMeasure:
    '今月も終わりです。ご自宅の電気使用量をご存じですか？節約できるところを確認しましょう。',
};
