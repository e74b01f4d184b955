import { useState } from 'react';
import { flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { UserRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { lowerCounter } from '../../app/slices/notices';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { useLoaded } from '../../components/useFetched';
import { extraOf } from '../../device/extraOf';
import { familyOf } from '../../device/family';
import { getChildLEDDevices } from '../../device/helpers/ledGroups';
import { fetchListRoom } from '../../device/loading';
import { deleteMultiDevice } from '../../device/requests';
import { endShares, tellEnded } from '../ending';
import {
  denyDevices,
  getDeviceReceived,
  getListDevicePendingReceived,
  loadSharedDevices,
} from '../requests';
import type { ShareListEntry } from '../slices';
import { ModalMoveDevice } from './ModalMoveDevice';
import { ShareList } from './ShareList';

const lampsOf = (entry: ShareListEntry, all: readonly ShareListEntry[]) =>
  equalVal(extraOf(entry).index, 0) ? (getChildLEDDevices(entry, all) as ShareListEntry[]) : [];

/** Whoever takes the lamp that leads a network takes the others with it. */
export const withLamps = (chosen: readonly ShareListEntry[], all: readonly ShareListEntry[]) => [
  ...new Set(chosen.flatMap((entry) => [entry, ...lampsOf(entry, all)])),
];

/** The user does without devices of others: his keys and accounts in the clouds of their makers go too. */
const release = (entries: readonly ShareListEntry[]) =>
  Promise.allSettled(
    entries.map((entry) =>
      familyOf(entry.root_type)?.removal?.release?.(entry, { isOwner: false, isCameraCloud: true }),
    ),
  );

async function report(act: () => Promise<unknown>, success: TextKey, reload: () => Promise<void>) {
  try {
    await act();
    flashMessageShowSuccess(translate(success));
    await reload();
  } catch (error) {
    flashMessageShowError(error);
  }
}

/** Devices that others offer to the user. */
export function DevicePendingReceivedScreen() {
  const list = useLoaded((state) => state.device.pending, getListDevicePendingReceived);
  const pending = list.data ?? [];
  const [accepted, setAccepted] = useState<ShareListEntry[]>([]);
  const [isAccepting, setAccepting] = useState(false);
  const close = () => setAccepting(false);

  const refuse = (chosen: ShareListEntry[]) => {
    const entries = withLamps(chosen, pending);
    return report(
      async () => {
        await denyDevices(entries);
        await release(entries);
      },
      'share.refused',
      () => {
        appStore.dispatch(lowerCounter('deviceReceive', entries.length));
        return getListDevicePendingReceived();
      },
    );
  };
  return (
    <>
      <ShareList
        of={list}
        subOf={(entry) => {
          const from = translate('receivedDeviceFromUser', { user: entry.user_name });
          const { length } = lampsOf(entry, pending);
          return length > 0 ? `${from} (+${length} ${translate('childLEDs')})` : from;
        }}
        emptyText={translate('noDevicePending')}
        actions={[
          {
            text: translate('receivedDevice'),
            run(chosen) {
              setAccepted(withLamps(chosen, pending));
              setAccepting(true);
            },
          },
          { text: translate('refuseDevice'), run: refuse },
        ]}
      />
      <ModalMoveDevice
        isVisible={isAccepting}
        listDeviceMove={accepted}
        onHind={close}
        onDone={close}
      />
    </>
  );
}

/** Devices that others share with the user. */
export function DeviceReceivedScreen() {
  const list = useLoaded((state) => state.device.received, getDeviceReceived);
  const received = list.data ?? [];
  const giveBack = (chosen: ShareListEntry[]) =>
    report(
      async () => {
        const user = currentUser() as UserRecord;
        const entries = withLamps(chosen, received);
        await deleteMultiDevice(
          entries.map(({ id }) => ({ user_id: user.id, device_id: id })),
          user,
        );
        await release(entries);
        appStore.dispatch(fetchListRoom('gave devices back'));
      },
      'share.gaveBack',
      getDeviceReceived,
    );
  return (
    <ShareList
      of={list}
      subOf={({ user_name: user }) => translate('receivedDeviceFromUser', { user })}
      emptyText={translate('noDeviceReceived')}
      actions={[{ text: translate('share.giveBack'), run: giveBack }]}
    />
  );
}

/** Devices that the user shares, once for each person. */
export function DeviceSharedScreen() {
  const list = useLoaded((state) => state.device.shared, loadSharedDevices);
  const end = async (chosen: ShareListEntry[]) => {
    const shares = chosen.map(({ id, user_id }) => ({ user_id, device_id: id }));
    const endings = chosen.map((entry) => ({
      devices: [entry],
      person: {
        id: entry.user_id,
        name: entry.user_name,
        phone: entry.user_phone,
        email: entry.user_email,
      },
    }));
    try {
      const end = () => deleteMultiDevice(shares, currentUser() as UserRecord);
      // Some may have ended although not all have.
      const left = await endShares(endings, end).finally(list.reload);
      await tellEnded(left);
    } catch (error) {
      flashMessageShowError(error);
    }
  };
  return (
    <ShareList
      of={list}
      subOf={({ user_name: user }) => translate('shareDeviceForUser', { user })}
      emptyText={translate('noDeviceShared')}
      actions={[{ text: translate('deleteSharedDevice'), run: end }]}
    />
  );
}
