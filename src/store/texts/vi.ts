export const vi = {
  // a campaign above a screen
  'popup.open': 'Xem ưu đãi',
  // the lucky draw
  gameWithRewards: 'Vòng quay trúng thưởng',
  winningCodeText: 'Mã dự thưởng',
  notWinningCodeText: 'Bạn chưa có mã dự thưởng. Thêm thiết bị mới để có cơ hội nhận mã.',
  activationDate: 'Ngày kích hoạt',
  lotteryDate: 'Ngày quay thưởng',
  prizeWon: 'Bạn có một mã dự thưởng',
  prizeSee: 'Xem tất cả mã',
  prizeRules: 'Thể lệ quay thưởng',
};
