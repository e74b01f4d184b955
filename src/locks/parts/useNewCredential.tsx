import { type ReactNode, useState } from 'react';
import { errorText } from '../../app/messages/errors';
import { flashMessageShowSuccess } from '../../app/messages/flash';
import { useGoBack } from '../../app/navigation/useGoBack';
import type { DeviceRecord } from '../../app/records';
import { type TextKey, translate } from '../../app/texts/translate';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { UnsavedGuard, useHasChanged } from '../../components/pages/UnsavedGuard';
import { useBusy } from '../../components/useBusy';
import type { Lifetime } from '../constants';
import { emptyForm, type FormRules, validateForm, validityText } from './form';
import { CredentialFields, Learning, NewCode } from './formParts';
import { canLetIn } from './letIn';
import type { Period } from './period';

export interface NewCredential {
  name: string;
  /** Empty for cards, fingerprints and generated codes. */
  digits: string;
  period: Period;
}

/** How a kind of credential is added. */
export interface WayToAdd {
  title: TextKey;
  /** Tells the user what to do while the credential is added. */
  guide: TextKey;
  rules: FormRules;
  /** Further fields of some locks, and their values */
  more?: { fields: ReactNode; values: unknown };
  /** Resolves to the code that the owner has to pass on; empty for cards and fingerprints. */
  add: (credential: NewCredential) => Promise<string>;
  /** How to use a generated code. By default, when the credential is valid. */
  hint?: TextKey;
}

interface Options extends WayToAdd {
  lock: DeviceRecord;
  lifetime: Lifetime;
  digitsLabel: TextKey;
  /** Called when a card or fingerprint has been added. */
  onAdded: () => void;
}

/**
 * The form for adding a credential to a lock. `content` shows the form, the instructions during the process, or the new
 * code, depending on `step`.
 */
export function useNewCredential(options: Options) {
  const { lock, lifetime, rules, digitsLabel, more, hint } = options;
  const [form, setForm] = useState(() => emptyForm(lifetime));
  const [code, setCode] = useState('');
  const values = JSON.stringify([form, more?.values]);
  const hasChanges = useHasChanged(values);
  /** What is wrong with these values. Disappears once the user changes them. */
  const [failure, setFailure] = useState({ text: '', values });
  const showError = (text: string) => setFailure({ text, values });
  const { isBusy, run } = useBusy((error) => showError(errorText(error)));

  const submit = async () => {
    const period = validateForm(form, rules);
    if (typeof period === 'string') return showError(translate(period));
    if (!canLetIn(lock)) return;
    await run(async () => {
      const added = await options.add({ name: form.name.trim(), digits: form.digits, period });
      if (added) return setCode(added);
      flashMessageShowSuccess(validityText(form));
      options.onAdded();
    });
  };

  const page = { title: translate(options.title), submit };
  if (code) {
    const text = hint ? translate(hint) : validityText(form);
    const content = <NewCode name={form.name} code={code} hint={text} />;
    return { ...page, step: 'code', content, hasChanges: false } as const;
  }
  if (isBusy) {
    const content = <Learning guide={translate(options.guide)} />;
    return { ...page, step: 'waiting', content, hasChanges: false } as const;
  }
  const content = (
    <CredentialFields
      form={form}
      change={(fields) => setForm((now) => ({ ...now, ...fields }))}
      rules={rules}
      digitsLabel={translate(digitsLabel)}
      error={failure.values === values ? failure.text : ''}
    >
      {more?.fields}
    </CredentialFields>
  );
  return { ...page, step: 'form', content, hasChanges } as const;
}

/** Shows the form as a screen. */
export function NewCredentialScreen(props: ReturnType<typeof useNewCredential>) {
  const { title, step, content, submit, hasChanges } = props;
  const goBack = useGoBack();
  const actions = {
    form: { text: translate('add'), onPress: submit },
    waiting: undefined,
    code: { text: translate('done'), onPress: goBack },
  };
  return (
    <ScreenFrame title={title} action={actions[step]}>
      {content}
      <UnsavedGuard hasChanges={hasChanges} />
    </ScreenFrame>
  );
}
