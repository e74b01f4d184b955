import { useState } from 'react';
import { errorText, flashMessageShowSuccess } from '../../app/flash';
import { useGoBack } from '../../app/navigation/useGoBack';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { maySet } from '../../device/maySet';
import type { Lifetime } from '../constants';
import {
  type CredentialForm,
  emptyForm,
  makersPasswordRules,
  makersRules,
  readForm,
} from '../parts/form';
import { CredentialFields, holdsText, Learning, NewCode } from '../parts/formParts';
import { addCredential, handOutCode } from './changes';
import { CARD, FINGERPRINT, ONE_TIME, PASSWORD } from './credential';

type FormRoute = DeviceRoute<{ type: number; typeTimeFunction: Lifetime }>;

/** Lets somebody open the maker's lock: with a password, a card, a finger or a one-time code. */
export const SlockAddFuntionScreen = ({ route }: FormRoute) => {
  const { type, typeTimeFunction } = route.params;
  return (
    <IfDevice route={route}>
      {(lock) => <Form lock={lock} method={type} lifetime={typeTimeFunction} />}
    </IfDevice>
  );
};

const titles: Record<number, TextKey> = {
  [PASSWORD]: 'slock.addPsw',
  [CARD]: 'slock.addNfc',
  [FINGERPRINT]: 'slock.addFingerprint',
  [ONE_TIME]: 'slock.addOneTime',
};
/** what there is to do at the lock meanwhile */
const guides: Record<number, TextKey> = {
  [PASSWORD]: 'RIVOLock.plsWaitSavePsw',
  [CARD]: 'slock.contentGuideNfc',
  [FINGERPRINT]: 'slock.contentGuideFingerprint',
  [ONE_TIME]: 'RIVOLock.plsWaitSavePsw',
};

interface FormProps {
  lock: DeviceRecord;
  method: number;
  lifetime: Lifetime;
}

function Form({ lock, method, lifetime }: FormProps) {
  const goBack = useGoBack();
  const [form, setForm] = useState(() => emptyForm(lifetime));
  const [error, setError] = useState('');
  const [isWaiting, setWaiting] = useState(false);
  const [code, setCode] = useState('');
  const rules = method === PASSWORD ? makersPasswordRules : makersRules;
  const title = translate(titles[method] ?? 'slock.addPsw');
  const change = (fields: Partial<CredentialForm>) => {
    setForm((now) => ({ ...now, ...fields }));
    setError('');
  };

  const submit = async () => {
    const period = readForm(form, rules);
    if (typeof period === 'string') return setError(translate(period));
    if (!maySet(lock)) return;
    const name = form.name.trim();
    setError('');
    setWaiting(true);
    try {
      if (method === ONE_TIME) setCode(await handOutCode(lock, name));
      else {
        await addCredential(lock, { method, name, digits: form.digits, period });
        // Whoever it is for has to hear it. Cards and fingers are there already.
        if (method === PASSWORD) setCode(form.digits);
        else {
          flashMessageShowSuccess(translate('slock.added', { name }));
          goBack();
        }
      }
    } catch (failure) {
      setError(errorText(failure));
    }
    setWaiting(false);
  };

  if (code)
    return (
      <ScreenFrame title={title} action={{ text: translate('done'), onPress: goBack }}>
        <NewCode
          name={form.name}
          code={code}
          hint={method === ONE_TIME ? translate('slock.codeHint') : holdsText(form)}
        />
      </ScreenFrame>
    );
  if (isWaiting)
    return (
      <ScreenFrame title={title}>
        <Learning guide={translate(guides[method] ?? 'RIVOLock.plsWaitSavePsw')} />
      </ScreenFrame>
    );
  return (
    <ScreenFrame title={title} action={{ text: translate('add'), onPress: submit }}>
      <CredentialFields
        form={form}
        change={change}
        rules={rules}
        digitsLabel={translate('slock.sixDigits')}
        error={error}
      />
    </ScreenFrame>
  );
}
