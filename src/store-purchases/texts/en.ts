export const en = {
  // lists of orders
  'orders.title': 'Orders',
  'orders.tabWaiting': 'Waiting (%{num})',
  'orders.tabApproved': 'Confirmed (%{num})',
  'orders.tabShipped': 'On the way (%{num})',
  'orders.tabDelivered': 'Delivered (%{num})',
  'orders.tabCancelled': 'Cancelled (%{num})',
  'orders.tabRefused': 'Returned (%{num})',
  'orders.none': 'No orders here yet',
  'orders.sum': 'Products: %{num}, total: %{sum}',
  // what an order is at
  'orders.waiting': 'Waiting for the shop',
  'orders.approved': 'Confirmed',
  'orders.shipped': 'On the way',
  'orders.delivered': 'Delivered',
  'orders.cancelled': 'Cancelled',
  'orders.refused': 'Returned',
  'orders.wrong': 'Not carried out',
  // one order
  'orders.order': 'Order %{id}',
  'orders.gone': 'This order could not be found.',
  'orders.receiver': 'Delivery to',
  'orders.rate': 'Rate',
  'orders.seeRating': 'See your rating',
  'orders.seeProduct': 'See the product',
  'orders.productGone': 'This product no longer exists.',
  'orders.coins': '%{num} coins',
  'orders.used': 'Coins and vouchers',
  'orders.shipping': 'Shipping',
  'orders.total': 'Total',
  'orders.note': 'Your message to the shop',
  'orders.track': 'Track the parcel',
  'orders.cancel': 'Cancel the order',
  'orders.cancelQuestion': 'Do you really want to cancel this order?',
  'orders.keep': 'Keep the order',
  'orders.cancelDone': 'The order is cancelled.',
  // vouchers
  'vouchers.title': 'Vouchers',
  'vouchers.none': 'You have no vouchers yet',
  'vouchers.sum': 'Sovelan products in the order: %{sum}',
  'vouchers.percent': '%{percent}% off, at most %{max}',
  'vouchers.percentOfAll': '%{percent}% off',
  'vouchers.amount': '%{amount} off',
  'vouchers.minimum': 'For orders from %{sum}',
  'vouchers.until': 'Valid until %{date}',
  'vouchers.use': 'Use now',
  'vouchers.tooLittle': "Your Sovelan products don't reach the voucher's minimum.",
  'vouchers.refused': 'The voucher cannot be used for this order.',
  // what a voucher that is for any product says when it shall be used
  'vouchers.congratulations': 'Congratulations!',
  'vouchers.gotPercentMax': 'You have a voucher for %{percent}% off, at most %{max}.',
  'vouchers.gotPercent': 'You have a voucher for %{percent}% off.',
  'vouchers.gotAmount': 'You have a voucher for %{amount} off.',
  'vouchers.gotShippingPercentMax':
    'You have a voucher for %{percent}% off the shipping, at most %{max}.',
  'vouchers.gotShippingPercent': 'You have a voucher for %{percent}% off the shipping.',
  'vouchers.gotShippingAmount': 'You have a voucher for %{amount} off the shipping.',
  'vouchers.chooseProduct': 'Choose a product to use it.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
