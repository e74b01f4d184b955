import { COLLECTION_AVAILABLE } from '../../app/constants/picker';
import type { DeviceRecord } from '../../app/records';
import { kindOf } from '../kinds';
import { isDeviceSwitchLan } from '../lan/gateway';
import { isDeviceLanSupportNewCodeUpdateBluetooth } from './abilities';

/** A step of a scene: a device with what it is to do, a pause, or another scene. */
type Step = Partial<DeviceRecord>;

/** Can it share a command with other channels of its device? */
export const checkMergeCmdSIM = ({ root_type: kind }: Step): boolean =>
  !!kindOf(kind)?.takesAllAtOnce;
/** Can it share a command with other devices of its gateway? */
export const checkMergeCmdBle = (step: Step): boolean =>
  isDeviceSwitchLan(step.root_type) &&
  isDeviceLanSupportNewCodeUpdateBluetooth(step as DeviceRecord);
/** True when the steps are only pauses. */
export const checkNoDeviceOrCollectionInList = (steps: readonly Step[]): boolean =>
  !steps.some((step) => step.root_type || step.type === COLLECTION_AVAILABLE);
