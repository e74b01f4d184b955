export const vi = {
  'cart.empty': 'Giỏ hàng trống!',
  'cart.noneChosen': 'Bạn chưa chọn sản phẩm nào!',
  'cart.total': 'Tổng thanh toán',
  'cart.order': 'Mua hàng (%{num})',
  'cart.remove': 'Bỏ “%{name}” khỏi giỏ hàng',
};
