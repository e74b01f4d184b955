export const en = {
  'cart.empty': 'Your cart is empty.',
  'cart.noneChosen': 'Choose at least one product.',
  'cart.total': 'To pay',
  'cart.order': 'Order (%{num})',
  'cart.remove': 'Take “%{name}” out of the cart',
  'event.code': 'Your code in the draw',
  'event.noCode': 'Share to get your code',
  'event.copied': 'The text is copied.',
  'event.notShared': 'Not shared. Please try again.',
  'event.failed': 'The event could not be loaded.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
