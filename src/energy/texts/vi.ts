export const vi = {
  messageNotifyEnergyMeasure:
    'Đã hết tháng. Bạn có biết nhà mình đã dùng bao nhiêu điện? Hãy xem có thể tiết kiệm ở đâu.',
};
