import { Fragment } from 'react';
import type { PhoneKeyboard } from './types';

export const phoneKeyboard = {
  Provider: Fragment,
  useHeight: () => 0,
  isOpen: () => false,
} satisfies PhoneKeyboard;
