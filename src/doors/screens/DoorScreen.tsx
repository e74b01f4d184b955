import { useEffect } from 'react';
import { offerAutoLock } from '../../alarms/doors/autoLock';
import { TYPE_ADD_ALARM_AUTO_LOCK_DOOR } from '../../app/constants/alarms';
import * as routes from '../../app/constants/routes';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { BtnControl } from '../../components/buttons/BtnControl';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { checkOnline } from '../../device/DeviceStatus';
import type { DeviceScreen } from '../../device/screens';
import { EntranceFrame, EntranceReminder, mayAdvance } from '../../entrances/EntranceFrame';
import { useAskAgain } from '../../entrances/password/useAskAgain';
import { SuggestionLine } from '../../home/suggestions/SuggestionLine';
import { DoorNumberCodeMQTT as Codes } from '../codes';
import { DoorCmd } from '../commands';
import { driveDoor } from '../control';
import { openPercentOf } from '../openPercent';
import { OwnWifiButton } from '../ownWifi/OwnWifiButton';
import { DoorGuide } from '../parts/DoorGuide';
import { DoorPicture } from '../parts/DoorPicture';
import { knowsItsPlace, percentOf, positionText, slotOf } from '../position';
import { followMove, stopFollowing } from '../whereabouts';

/** A roller door: where it stands, and all that moves it. */
export const DoorScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Door door={device} />}</IfDevice>
);

/** drawn for a door that cannot tell where it is, in percent */
const HALF = 50;

function Door({ door }: { door: DeviceRecord }) {
  useAskAgain(door);
  useEffect(() => stopFollowing, []);
  const isLocked = door.lockStatus === Codes.lock_door;
  const percent = openPercentOf(door);
  const move = (command: string) => () => {
    if (driveDoor(door, command)) followMove(door);
  };
  return (
    <EntranceFrame
      device={door}
      picture={
        <DoorPicture percent={knowsItsPlace(door) ? percentOf(door) : HALF} slot={slotOf(door)} />
      }
      reminders={<Reminders door={door} />}
      state={isLocked ? `${positionText(door)}, ${translate('door.locked')}` : positionText(door)}
      way={<OwnWifiButton door={door} />}
      hint={
        <>
          <DoorGuide door={door} />
          <SuggestionLine device={door} />
        </>
      }
    >
      <BtnControl
        icon="arrow-up"
        label={translate('entrance.open')}
        onPress={move(DoorCmd.control(door, Codes.open_door))}
      />
      <BtnControl
        icon="stop"
        label={translate('entrance.stop')}
        onPress={move(DoorCmd.control(door, Codes.stop_door))}
        isQuiet
      />
      <BtnControl
        icon="arrow-down"
        label={translate('entrance.close')}
        onPress={move(DoorCmd.control(door, Codes.close_door))}
      />
      <BtnControl
        isQuiet
        icon={isLocked ? 'lock-open-variant-outline' : 'lock-outline'}
        label={translate(isLocked ? 'door.unlock' : 'door.lock')}
        onPress={() => void driveDoor(door, DoorCmd.lock(door))}
      />
      {percent === undefined ? null : (
        <BtnControl
          isQuiet
          icon="arrow-collapse-up"
          label={translate('door.openTo', { percent })}
          onPress={move(DoorCmd.openTo(door, percent))}
        />
      )}
    </EntranceFrame>
  );
}

/** What waits to be set up. Each can be closed for good. */
function Reminders({ door }: { door: DeviceRecord }) {
  const { id } = door;
  useEffect(() => void offerAutoLock(id), [id]);
  const ifAllowed = (act: () => void) => () => {
    if (mayAdvance(door)) act();
  };
  const open = (route: DeviceScreen) =>
    ifAllowed(() => RootNavigator.navigate(route, { deviceId: door.id }));
  return (
    <>
      {door.pass ? null : (
        <EntranceReminder
          device={door}
          text="txtWarningDoorPasswordNotExits"
          hiddenBy="hide_pass_door"
          // His own pattern needs no rights over the door.
          onPress={() =>
            RootNavigator.navigate(routes.KEY_NAME_SETUP_PASSWORD_DOOR, { deviceId: door.id })
          }
        />
      )}
      {checkOnline(door) && !knowsItsPlace(door) ? (
        <EntranceReminder
          device={door}
          text="txtWarningSettingHeightDoor"
          hiddenBy="hide_door_height"
          onPress={open(routes.KEY_NAME_SETTING_HEIGHT_DOOR)}
        />
      ) : null}
      {door.isShowWarningSetupAutoLockDoor ? (
        <EntranceReminder
          device={door}
          text="door.setupAutoLockDoor"
          hiddenBy="hide_lock_door"
          onPress={ifAllowed(() =>
            RootNavigator.navigate(routes.KEY_NAME_EDIT_ALARM, {
              TYPE: TYPE_ADD_ALARM_AUTO_LOCK_DOOR,
              deviceId: door.id,
            }),
          )}
        />
      ) : null}
      {door.isRfPinLow ? (
        <EntranceReminder device={door} text="door.pinLow" hiddenBy="hide_pin_low" />
      ) : null}
    </>
  );
}
