import { KEY_NAME_DOOR, KEY_NAME_PASSWORD_DOOR } from '../app/constants/routes';
import type { DeviceRecord } from '../app/records';
import { translate } from '../app/texts/translate';
import { sendToDevice } from '../device/ask';
import { FunctionCustom } from '../device/FunctionCustom';
import { type ControlMode, type DeviceFamily, none } from '../device/family';
import { DoorSrcCode } from '../device/frames/DoorSrcCode';
import { LanCmd } from '../device/frames/LanCmd';
import { controlDeviceLan } from '../device/lan/connection';
import { MqttControlNew, sendCommand } from '../device/mqtt/send';
import { readAddress } from '../entrances/macBle';
import { RemotesRow } from '../entrances/remotes/RemotesRow';
import { entranceRows } from '../entrances/settings/rows';
import { DoorNumberCodeMQTT as Codes } from './codes';
import { DoorCmd } from './commands';
import { initDataDoor } from './control';
import * as kinds from './kinds';
import { secureOwnWifi } from './ownWifi/password';
import { knowsItsPlace, percentOf, positionText } from './position';
import { doorRemotes } from './remotes';
import { handlerResponseDoor } from './replies';
import { doorScenes } from './scenes';
import { doorRows } from './settings/rows';
import { doorTimers } from './timers';

const codes = { mode1: Codes.open_door, mode2: Codes.stop_door, mode3: Codes.close_door };

/** A tap on one of the buttons of its tile. */
function move(door: DeviceRecord, mode: ControlMode) {
  if (mode) sendToDevice(door, DoorCmd.control(door, codes[mode]));
}

/** The server keeps what was done last with a door, as {"turn":4}: the door itself tells of its lock only at a change. */
function lockOf({ value }: DeviceRecord) {
  const [, action] = /^\{"turn":"?(\d+)/.exec(value ?? '') ?? [];
  if (!action) return undefined;
  return Number(action) === Codes.lock_door ? Codes.lock_door : Codes.unlock_door;
}

/** Staff open a door that has no owner yet as user 15. */
const OPEN_IN_FACTORY = JSON.stringify({ sdr: Codes.open_door, u: 15, src: DoorSrcCode.toUser });

/** One behind a gateway leaves the gateway's network, as all devices there do. */
const forgetUser = (door: DeviceRecord) =>
  void sendToDevice(
    door,
    FunctionCustom.isTypeDoorMesh(door.root_type)
      ? LanCmd.cmdDeleteDevice(door)
      : DoorCmd.forgetUser(door),
  );

export const doorFamily: DeviceFamily = {
  name: 'doors',
  kinds: kinds.doors,
  ...none(
    'askStates',
    'turn',
    'sharing',
    'placement',
    'liveView',
    'reportFields',
    'askNetworks',
    'turnBlindly',
    'links',
  ),
  onReply: handlerResponseDoor,
  trial: {
    press: (door) => {
      MqttControlNew.sendCmd(door, OPEN_IN_FACTORY);
      return true;
    },
  },
  // Where it stands it says itself, whenever it is asked.
  knows: { lockStatus: lockOf },
  onLoad: readAddress,
  askState: (door) => {
    initDataDoor(door);
    void secureOwnWifi(door);
  },
  screen: ({ pass }) => (pass ? KEY_NAME_PASSWORD_DOOR : KEY_NAME_DOOR),
  control: move,
  info: {
    sections: () => [entranceRows, [RemotesRow], doorRows],
    isGeneralApart: true,
  },
  timers: doorTimers,
  scenes: doorScenes,
  remotes: doorRemotes,
  firmware: {
    orders: {
      main: (door, url) => ({ to: door, command: DoorCmd.updateSystem(door, url) }),
      second: (door, url) => ({ to: door, command: DoorCmd.updateBluetooth(door, url) }),
    },
    // The first doors had another circuit, which fetches nothing by itself.
    byPhone: { ask: DoorCmd.updateByPhone, name: 'Dfu Sovelan Door' },
  },
  recover: (door) => void sendCommand(door, DoorCmd.recover(door)),
  removal: { reset: forgetUser },
  bluetooth: {
    wake: (door) => {
      // Its gateway keeps it from advertising itself.
      if (FunctionCustom.isTypeDoorMesh(door.root_type))
        controlDeviceLan(door, LanCmd.enableDeviceScanBluetooth(door));
    },
    onLink: (door) => void sendToDevice(door, DoorCmd.getHeight(door)),
  },
  tile: {
    hold: 'asTap',
    // Whoever has a password for a door gives it before he moves it.
    canMove: ({ pass }) => !pass,
    isOn: (door) => knowsItsPlace(door) && percentOf(door) > 0,
    statusText: (door) => (knowsItsPlace(door) ? positionText(door) : translate('online')),
    fields: ['pass', 'pcnslot'],
  },
};
