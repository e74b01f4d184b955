import { useState } from 'react';
import { errorText, flashMessageShowSuccess } from '../../../app/flash';
import type { DeviceRecord } from '../../../app/records';
import { type TextKey, translate } from '../../../app/texts/translate';
import { houseNow } from '../../../app/time';
import { maySet } from '../../../device/maySet';
import {
  LIFETIME_CYCLIC_RANDOM_PSW,
  LIFETIME_ONCE_RANDOM_PSW,
  LIFETIME_PERMANENT_RIVOLOCK,
  type Lifetime,
} from '../../constants';
import { type CredentialForm, emptyForm, type FormRules, readForm } from '../../parts/form';
import { CredentialFields, holdsText, Learning, NewCode } from '../../parts/formParts';
import { addAccess, makeCodeOnce, makeCyclicCode } from './changes';
import { PasscodeTypeTTlock } from './PasscodeTypeTTlock';
import { type CyclicChoice, readCyclicChoice, typeOfDay } from './passcodeTypes';
import { limitOf } from './times';
import { PASSCODE, wayOf } from './ways';

const rules: FormRules = { nameLength: 50, nameTooLong: 'slock.rangeNamePswLimitTTlock' };
const typedRules: FormRules = {
  ...rules,
  digits: { pattern: /^\d{4,9}$/, most: 9, wrong: 'slock.rangePswAndNamePsw' },
};

/** Codes that the cloud makes; the others are taught to the lock. */
const made: Partial<Record<Lifetime, { title: TextKey; hint: TextKey }>> = {
  [LIFETIME_ONCE_RANDOM_PSW]: { title: 'slock.addOneTime', hint: 'RIVOLock.onceHint' },
  [LIFETIME_CYCLIC_RANDOM_PSW]: { title: 'slock.cyclic', hint: 'RIVOLock.cyclicHint' },
};

/** This day of every week, from morning to evening. */
const firstChoice = (): CyclicChoice => ({
  type: typeOfDay(houseNow().getDay()),
  ...{ startHour: 8, endHour: 18 },
});

export interface AccessForm {
  lock: DeviceRecord;
  /** a passcode, a card or a finger */
  method: number;
  lifetime: Lifetime;
  /** The lock has learned it. */
  onAdded: () => void;
}

/**
 * Lets somebody open a lock of the platform. `content` is what there is to see: the form, what to do while the lock
 * learns, or the code that was made. `step` says which.
 */
export function useAccessForm({ lock, method, lifetime, onAdded }: AccessForm) {
  const [form, setForm] = useState(() => emptyForm(lifetime));
  const [choice, setChoice] = useState(firstChoice);
  const [error, setError] = useState('');
  const [isWaiting, setWaiting] = useState(false);
  const [code, setCode] = useState('');
  const way = wayOf(method);
  const cloudCode = made[lifetime];
  const isCyclicCode = lifetime === LIFETIME_CYCLIC_RANDOM_PSW;
  const change = (fields: Partial<CredentialForm>) => {
    setForm((now) => ({ ...now, ...fields }));
    setError('');
  };
  const formRules = method === PASSCODE && !cloudCode ? typedRules : rules;

  const submit = async () => {
    const period = readForm(
      cloudCode ? { ...form, lifetime: LIFETIME_PERMANENT_RIVOLOCK } : form,
      formRules,
    );
    if (typeof period === 'string') return setError(translate(period));
    const hours = isCyclicCode ? readCyclicChoice(choice) : undefined;
    if (typeof hours === 'string') return setError(translate(hours));
    if (!maySet(lock)) return;
    const name = form.name.trim();
    setError('');
    setWaiting(true);
    try {
      if (isCyclicCode) setCode(await makeCyclicCode(lock, name, choice));
      else if (cloudCode) setCode(await makeCodeOnce(lock, name));
      else {
        await addAccess(lock, { method, name, digits: form.digits, limit: limitOf(period) });
        // Whoever it is for has to hear it. Cards and fingers are there already.
        if (method === PASSCODE) setCode(form.digits);
        else {
          flashMessageShowSuccess(translate('slock.added', { name }));
          onAdded();
        }
      }
    } catch (failure) {
      setError(errorText(failure));
    }
    setWaiting(false);
  };

  const title = translate(cloudCode?.title ?? way.add);
  if (code) {
    const hint = cloudCode ? translate(cloudCode.hint) : holdsText(form);
    const content = <NewCode name={form.name} code={code} hint={hint} />;
    return { title, step: 'code', content, submit } as const;
  }
  if (isWaiting) {
    const guide = translate(cloudCode ? 'RIVOLock.cloudMakesCode' : way.guide);
    return { title, step: 'waiting', content: <Learning guide={guide} />, submit } as const;
  }
  const content = (
    <CredentialFields
      form={form}
      change={change}
      rules={formRules}
      digitsLabel={translate('RIVOLock.digits')}
      error={error}
    >
      {isCyclicCode ? (
        <PasscodeTypeTTlock
          value={choice}
          onChange={(now) => {
            setChoice(now);
            setError('');
          }}
        />
      ) : null}
    </CredentialFields>
  );
  return { title, step: 'form', content, submit } as const;
}
