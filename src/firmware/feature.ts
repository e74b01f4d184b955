import type { Feature } from '../feature';
import { DfuReducer, firmWareReducer, updateDeviceReducer } from './slices';

export const firmware = {
  slices: { update: updateDeviceReducer, fw: firmWareReducer, dfu: DfuReducer },
} satisfies Feature;
