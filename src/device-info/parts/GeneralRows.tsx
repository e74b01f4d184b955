import { KEY_PERMISSION_SETTING_BASIC } from '../../app/constants/roles';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { translate } from '../../app/texts/translate';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { getTextPermission } from '../../device/helpers';
import { checkAllowByPermission, isOwenDevice } from '../../device/rights';
import { getRoomNameDevice } from '../../device/state';
import type { Holders } from '../useHolders';

function ownerText({ owner, error }: Holders): string {
  if (error) return error;
  if (!owner) return ' ';
  if (equalVal(owner.id, currentUser()?.id)) return translate('infoDevice.ownerYou');
  return `${owner.name} (${owner.phone || owner.email})`;
}

interface GeneralRowsProps {
  device: DeviceRecord;
  holders: Holders;
  onMove: () => void;
}

/** What is known of every device: whose it is, where it is, what runs on it. */
export function GeneralRows({ device, holders, onMove }: GeneralRowsProps) {
  return (
    <>
      <MenuItem
        icon="account-outline"
        text={translate('infoDevice.owner')}
        sub={ownerText(holders)}
        sub2={isOwenDevice(device) ? undefined : getTextPermission(device)}
      />
      <MenuItem
        icon="floor-plan"
        text={translate('room')}
        sub={getRoomNameDevice(device)}
        right={<RightActionIcon />}
        onPress={() =>
          checkAllowByPermission(device, KEY_PERMISSION_SETTING_BASIC, true) && onMove()
        }
      />
    </>
  );
}
