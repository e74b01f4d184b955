import { useState } from 'react';
import { confirm } from '../app/alert';
import {
  type FlashHostRef,
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
} from '../app/flash';
import { translate } from '../app/texts/translate';
import type { Giving } from './giving';
import { type Recipient, sharedUsers } from './recipients';
import { useRecipient } from './useRecipient';

/** ms in which the result can be read before the form goes */
const CLOSING = 1000;

const nameOf = ({ account, field }: Recipient) =>
  account?.name || ('phone' in field ? field.phone : field.email);

/** Gives something to somebody: the form, the question where there is no way back, and what comes of it. */
export function useShareLogic(giving: Giving, onDone: () => void, host?: FlashHostRef) {
  const to = useRecipient(sharedUsers, host);
  const [isBasic, setBasic] = useState(true);
  const [isLoading, setLoading] = useState(false);

  const handleShare = async () => {
    const person = to.recipient();
    if (!person) return;
    setLoading(true);
    try {
      const isSure =
        !giving.question ||
        (await confirm({
          title: giving.title,
          message: await giving.question(nameOf(person)),
          ok: giving.button,
          cancel: translate('cancel'),
          destructive: true,
        }));
      if (!isSure) return;
      const lacking = await giving.give(person, isBasic);
      if (lacking) flashMessageShowWarning(lacking, host);
      else flashMessageShowSuccess(giving.done, host);
      await to.done(person);
      setTimeout(onDone, CLOSING);
    } catch (error) {
      flashMessageShowError(error, host);
    } finally {
      setLoading(false);
    }
  };
  return { to, isBasic, setBasic, isLoading, handleShare };
}
