import { useState } from 'react';
import { flashMessageShowError } from '../../../app/flash';
import { equalVal } from '../../../app/helpers/values';
import { useGoBack } from '../../../app/navigation/useGoBack';
import type { DeviceRecord, Id } from '../../../app/records';
import { useAppSelector } from '../../../app/store';
import { translate } from '../../../app/texts/translate';
import { AppButton } from '../../../components/buttons/AppButton';
import { type DeviceRoute, IfDevice } from '../../../components/devices/IfDevice';
import { useFirst } from '../../../components/fetched/useFetched';
import { GonePage } from '../../../components/pages/GonePage';
import { lockSdk } from '../../../platform/lockSdk';
import { CredentialPage, ItemMenuViewPsw } from '../../parts/CredentialPage';
import { shareCode } from '../../parts/formParts';
import { mayRemove } from '../../parts/mayRemove';
import { NoBluetooth } from '../NoBluetooth';
import { removeAccess, unlisted } from './changes';
import { accessKey } from './slice';
import { timesRows } from './times';
import { type Access, PASSCODE, wayOf } from './ways';

interface Params {
  /** a way to open the lock */
  type: number;
  /** in the list of its cloud, if it stands there */
  id?: Id;
  number: string;
}

/** All that is known of a passcode, card or finger. */
export const AccessDetailScreen = ({ route }: DeviceRoute<Params>) => (
  <IfDevice route={route}>{(lock) => <IfKnown {...route.params} lock={lock} />}</IfDevice>
);

function IfKnown({ lock, type, id, number }: Params & { lock: DeviceRecord }) {
  const listed = useAppSelector(({ lockAccess }) => lockAccess[accessKey(lock.id, type)]) ?? [];
  const known = [...listed, ...unlisted(lock, type)].find(
    (one) => one.number === number && equalVal(one.id, id),
  );
  // It stays in sight while it is taken back.
  const access = useFirst(known ?? null);
  return access ? (
    <Detail lock={lock} method={type} access={access} />
  ) : (
    <GonePage title={translate(wayOf(type).one)} />
  );
}

interface DetailProps {
  lock: DeviceRecord;
  method: number;
  access: Access;
}

function Detail({ lock, method, access }: DetailProps) {
  const goBack = useGoBack();
  const [isBusy, setBusy] = useState(false);
  const { name, number } = access;
  const isCode = method === PASSCODE;
  const remove = async () => {
    if (!(await mayRemove(lock, access))) return;
    setBusy(true);
    await removeAccess(lock, method, access).then(goBack, flashMessageShowError);
    setBusy(false);
  };
  return (
    <CredentialPage
      title={translate(wayOf(method).one)}
      buttons={
        <>
          {isCode ? (
            <AppButton text={translate('share')} onPress={() => shareCode(number)} />
          ) : null}
          <NoBluetooth />
        </>
      }
      isBusy={isBusy}
      onRemove={lockSdk.isPresent ? remove : undefined}
    >
      <ItemMenuViewPsw title="name" value={name} />
      {isCode ? <ItemMenuViewPsw title="RIVOLock.passcode" value={number} /> : null}
      {timesRows(method, access).map((row) => (
        <ItemMenuViewPsw key={row.title} {...row} />
      ))}
    </CredentialPage>
  );
}
