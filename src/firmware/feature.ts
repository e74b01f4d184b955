import type { Feature } from '../feature';
import { DfuReducer, firmWareReducer, updateDeviceReducer } from './slices';
import { takeReleasedFirmware } from './startReply';
import { versionReader } from './versions';

export const firmware = {
  slices: { update: updateDeviceReducer, fw: firmWareReducer, dfu: DfuReducer },
  firmware: versionReader,
  onStartReply: takeReleasedFirmware,
} satisfies Feature;
