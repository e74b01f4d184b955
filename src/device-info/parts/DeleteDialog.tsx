import type { DeviceRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { useDependents } from '../../automation/useDependents';
import { ModalDelete } from '../../components/dialogs/ModalDelete';
import { useBusy } from '../../components/useBusy';
import { familyOf } from '../../device/family/family';
import { getDeviceListByRootID } from '../../device/records/lookup';
import { isOwenDevice } from '../../device/rights/rights';
import { removeDevice } from '../deletion';

interface DeleteDialogProps {
  device: DeviceRecord;
  isOpen: boolean;
  /** Why the app offers to delete the device, if the user hasn't asked for it. */
  reason?: string;
  onClose: () => void;
}

/** Everything that is removed: for the owner all channels of the device, for a guest only this share. */
const removedWith = (device: DeviceRecord) => {
  const others = isOwenDevice(device)
    ? getDeviceListByRootID(device.root_id).filter(({ id }) => id !== device.id)
    : [];
  return [device, ...others];
};

const namesOf = (entries: readonly { name: string }[]) =>
  entries.map(({ name }) => name).join(', ');

/** Asks whether to delete a device, says what this means for others, and deletes it. */
export function DeleteDialog({ device, isOpen, reason, onClose }: DeleteDialogProps) {
  const { isBusy, run } = useBusy();
  const { removal } = familyOf(device.root_type) ?? {};
  const isOwner = isOwenDevice(device);
  const warning = isOwner ? removal?.warning?.(device) : undefined;
  const removed = removedWith(device);
  const { dependents, isLoading } = useDependents(removed, isOpen);
  const message = [
    reason,
    translate('warningDeleteDeviceWithName', { deviceName: namesOf(removed) }),
    !isOwner && translate('deviceStaysWithOwner'),
    warning?.text,
    dependents.length > 0 && translate('deviceUsedBy', { names: namesOf(dependents) }),
  ];
  return (
    <ModalDelete
      isVisible={isOpen}
      title={translate('deleteDevice')}
      message={message.filter(Boolean).join('\n\n')}
      instead={warning?.instead}
      onHind={onClose}
      isLoading={isBusy}
      isChecking={isLoading}
      onDelete={() =>
        run(async () => {
          await removeDevice(device);
          onClose();
        })
      }
    />
  );
}
