import { metaKeyPasswordDoor, passwordGate } from '../../app/constants/metaKeys';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Id } from '../../app/records';
import { FunctionCustom } from '../kinds/FunctionCustom';

/** Whether the user has protected this door or gate with a pattern. */
export const hasPattern = ({ pass }: DeviceRecord) => !!pass && !equalVal(pass, 0);

/** `meta_key` under which the server stores the hash of a user's pattern for a door or gate. */
export const patternKeyOf = ({ root_type, id }: DeviceRecord, userId: Id = '') =>
  (FunctionCustom.isTypeDoor(root_type) ? metaKeyPasswordDoor : passwordGate)(userId, id);
