export const vi = {
  'cart.empty': 'Giỏ hàng trống!',
  'cart.noneChosen': 'Bạn chưa chọn sản phẩm nào!',
  'cart.total': 'Tổng thanh toán',
  'cart.order': 'Mua hàng (%{num})',
  'cart.remove': 'Bỏ “%{name}” khỏi giỏ hàng',
  'event.code': 'Mã số trúng thưởng của bạn',
  'event.noCode': 'Chia sẻ để nhận mã',
  'event.copied': 'Đã copy nội dung bài viết',
  'event.notShared': 'Chia sẻ thất bại! Vui lòng thử lại.',
  'event.failed': 'Lấy thông tin chi tiết thất bại!',
};
