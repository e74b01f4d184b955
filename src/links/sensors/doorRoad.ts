import type { DeviceRecord } from '../../app/records';
import type { Frame } from '../../device/family';
import { userNumber } from '../../device/frames/DeviceCmd';
import { frameText } from '../../device/frames/frame';
import { SwitchCmdNew } from '../../device/frames/SwitchCmdNew';
import type { SensorRoad } from './road';
import { switchRoad } from './switchRoad';

const toDoor = (code: number, members: Frame = {}) =>
  frameText({ sdr: code, u: userNumber(), ...members });

/** To a roller door, which speaks of its sensors much as a switch does. */
export const doorRoad = (door: DeviceRecord): SensorRoad => ({
  ...switchRoad(door),
  questionForSensors: () => toDoor(SwitchCmdNew.KEY_GET_LINK_SENSOR),
  askForHours() {},
  linkSmokeSensor(id, isOn) {
    const act1 = SwitchCmdNew.getCodeActionTurn(door, isOn);
    return toDoor(SwitchCmdNew.KEY_LINK_SMOKE, { id, act1 });
  },
  unlink: ({ id_mac }) => toDoor(SwitchCmdNew.KEY_DELETE_LINK_SENSOR, { id: id_mac }),
  setActive: (_, isOn) => toDoor(SwitchCmdNew.KEY_SET_USING_SENSOR_SWITCH, { uses: isOn ? 1 : 0 }),
});
