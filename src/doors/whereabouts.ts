import type { DeviceRecord } from '../app/records';
import { sendToDevice } from '../device/ask';
import { FunctionCustom } from '../device/FunctionCustom';
import { getDeviceById } from '../device/lookup';
import { DoorCmd } from './commands';
import { joinedId } from './ownWifi/visit';

/** Most doors tell on their way where they are; these only when they are asked. */
const waitsForQuestions = ({ root_type, root_id }: DeviceRecord) =>
  FunctionCustom.isTypeDoorOnlyWifi(root_type) || root_id === joinedId();

/** ms */
const PACE = 1000;
/** equal answers after which a door has arrived, or was stopped by somebody */
const STILL = 5;

let asking: ReturnType<typeof setInterval> | undefined;

export const stopFollowing = () => clearInterval(asking);

/** Asks a door that was told to move where it is, until it stands still. */
export function followMove(door: DeviceRecord) {
  stopFollowing();
  if (!waitsForQuestions(door)) return;
  let last: unknown;
  let equal = 0;
  asking = setInterval(() => {
    const now = getDeviceById(door.id);
    equal = now?.percent === last ? equal + 1 : 0;
    last = now?.percent;
    if (now && equal < STILL) sendToDevice(now, DoorCmd.getHeight(now));
    else stopFollowing();
  }, PACE);
}
