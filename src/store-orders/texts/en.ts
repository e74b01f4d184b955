export const en = {
  'cart.empty': 'Your cart is empty.',
  'cart.noneChosen': 'Choose at least one product.',
  'cart.total': 'To pay',
  'cart.order': 'Order (%{num})',
  'cart.remove': 'Take “%{name}” out of the cart',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
