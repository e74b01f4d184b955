import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { SettingSwitch } from '../../components/SettingRows';
import { mayTellSetting } from '../../device/maySet';
import { checkPermission } from '../../device/rights';
import { DoorCmd } from '../commands';
import { setOnDoor } from './setOnDoor';

/** Owner or full rights, and a door that hears it. */
export const mayChangeSafety = (door: DeviceRecord) =>
  checkPermission(door) && mayTellSetting(door);

interface EmergencySwitchProps {
  door: DeviceRecord;
  /** The door has taken the change. */
  onSet?: () => void;
}

/** Whether the door can be opened from outside in an emergency. */
export const EmergencySwitch = ({ door, onSet }: EmergencySwitchProps) => (
  <SettingSwitch
    icon="alarm-light-outline"
    text={translate('door.openEmergencyText')}
    sub={translate('door.openEmergencyDescription')}
    value={equalVal(door.open_emergency ?? 0, 1)}
    mayChange={() => mayChangeSafety(door)}
    onChange={(isOn) =>
      void setOnDoor(door, DoorCmd.setOpenEmergency(door, isOn)).then((isSet) => isSet && onSet?.())
    }
  />
);
