import { useEffect, useEffectEvent, useState } from 'react';
import { confirm } from '../../app/alert';
import type { DeviceRecord, Id } from '../../app/records';
import { translate } from '../../app/texts/translate';
import type { Fetched } from '../../components/fetched/useFetched';
import { givenTo, lacksAccess } from '../access';
import type { SharedUser } from '../slices';
import { ModalShareOneDevice } from './ModalShareOneDevice';

/** ms after which the server is asked who has scanned the code */
const LOOKS_EVERY = 3000;

interface DeviceCodeProps {
  device: DeviceRecord;
  /** who has the device */
  users: Fetched<SharedUser[]>;
  isShown: boolean;
  onHide: () => void;
  /** Somebody has scanned it, and may have a key. */
  onGuest: (user: SharedUser) => void;
}

/**
 * Shows the code of a device. Whoever scans it has the device at once, but no key to a lock: only the owner's phone can
 * send that, and does when he says that he knows this person.
 */
export function DeviceCode({ device, users, isShown, onHide, onGuest }: DeviceCodeProps) {
  /** who had it before the code was shown */
  const [known, setKnown] = useState<readonly Id[] | null>(null);
  if (isShown && !known && users.data) setKnown(users.data.map(({ id }) => id));
  if (!isShown && known) setKnown(null);
  /** Whoever is named by his phone number gets his key by himself. */
  const [isNamed, setNamed] = useState(false);
  if (!isShown && isNamed) setNamed(false);

  const { data, reload } = users;
  const hasKeys = !!givenTo(device);
  useEffect(() => {
    if (!isShown || !hasKeys) return;
    const timer = setInterval(reload, LOOKS_EVERY);
    return () => clearInterval(timer);
  }, [isShown, hasKeys, reload]);

  const guest =
    known &&
    !isNamed &&
    data?.find((user) => !known.includes(user.id) && lacksAccess(device, user));
  const ask = useEffectEvent(async (user: SharedUser) => {
    onHide();
    const { name } = device;
    const isMeant = await confirm({
      title: translate('share.device', { name }),
      message: translate('share.letInQuestion', { user: user.name, name }),
      ok: translate('share.giveKey'),
      cancel: translate('cancel'),
    });
    if (isMeant) onGuest(user);
  });
  useEffect(() => {
    if (guest) ask(guest);
  }, [guest]);

  return (
    <ModalShareOneDevice
      isVisible={isShown}
      device={device}
      onHind={() => {
        onHide();
        reload();
      }}
      onShare={() => setNamed(true)}
      onShareSuccess={reload}
    />
  );
}
