import { useState } from 'react';
import { flashMessageShowError } from '../../../app/flash';
import { useGoBack } from '../../../app/navigation/useGoBack';
import type { DeviceRecord } from '../../../app/records';
import { translate } from '../../../app/texts/translate';
import { AppButton } from '../../../components/AppButton';
import { type DeviceRoute, IfDevice } from '../../../components/IfDevice';
import { lockSdk } from '../../../platform/lockSdk';
import { mayRemove } from '../../credentials/CredentialList';
import { CredentialPage, ItemMenuViewPsw } from '../../credentials/CredentialPage';
import { shareCode } from '../../credentials/formParts';
import { NoBluetooth } from '../NoBluetooth';
import { removeAccess } from './changes';
import { timesRows } from './times';
import { type Access, PASSCODE, wayOf } from './ways';

/** All that is known of a passcode, card or finger. */
export const AccessDetailScreen = ({ route }: DeviceRoute<{ type: number; access: Access }>) => (
  <IfDevice route={route}>
    {(lock) => <Detail lock={lock} method={route.params.type} access={route.params.access} />}
  </IfDevice>
);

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
