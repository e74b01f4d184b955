import { TURN_OFF_ALL, TURN_OFF_ALL_IN_ROOM, TURN_ON_ALL } from '../app/constants/collections';
import { TYPE_ACTION } from '../app/constants/picker';
import type { RoomRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { isOfferedForAction } from '../automation/offered';
import { type DeviceStep, newKey } from '../automation/records';
import { isSwitchedTogether } from '../automation/suggestions/sceneIdeas';
import { currentRooms } from '../device/records/rooms';
import { filterListDeviceRoot } from '../device/rights/pickers';

const stepsIn = ({ devices }: RoomRecord, select: 'on' | 'off'): DeviceStep[] =>
  filterListDeviceRoot(devices, TYPE_ACTION)
    .filter((device) => isOfferedForAction(device, true) && isSwitchedTogether(device))
    .map((device) => ({ key: newKey(), device: { ...device }, select }));

/** Initial steps of a preset scene, and the scene's name if the preset determines it. */
export function presetSteps(preset: string): { steps: DeviceStep[]; name?: string } | undefined {
  const rooms = currentRooms() ?? [];
  if (preset === TURN_ON_ALL || preset === TURN_OFF_ALL) {
    const select = preset === TURN_ON_ALL ? 'on' : 'off';
    return {
      steps: rooms.flatMap((room) => stepsIn(room, select)),
      name: translate(
        preset === TURN_ON_ALL ? 'collectionTurnOnAllText' : 'collectionTurnOffAllText',
      ),
    };
  }
  if (preset !== TURN_OFF_ALL_IN_ROOM) return;
  const room = rooms.find((one) => stepsIn(one, 'off').length > 0);
  return room
    ? {
        steps: stepsIn(room, 'off'),
        name: translate('turnOffAllDeviceInRoom', { room: room.name }),
      }
    : { steps: [] };
}
