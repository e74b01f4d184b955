import type { Feature } from '../feature';
import { DfuReducer, firmWareReducer, updateDeviceReducer } from './slices';
import { takeReleasedFirmware } from './startReply';

export const firmware = {
  slices: { update: updateDeviceReducer, fw: firmWareReducer, dfu: DfuReducer },
  onStartReply: takeReleasedFirmware,
} satisfies Feature;
