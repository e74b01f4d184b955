import { useEffect, useState } from 'react';
import { type FlashHostRef, flashMessageShowWarning, messageOf } from '../app/flash';
import { checkValidateEmail } from '../app/helpers/values';
import type { UserRecord } from '../app/records';
import { currentUser } from '../app/session';
import { translate } from '../app/texts/translate';
import { pickPhoneOfContact } from './contacts';
import {
  _getPhoneNonCode,
  canLookUp,
  isValidPhoneNumber,
  type Memory,
  type Recipient,
  recipientField,
  type SharedUserEntry,
  type SharedUsers,
} from './recipients';
import { getInfoByPhone } from './requests';

/** ms without a key before the text is looked up */
const PAUSE = 400;

/**
 * The form in which a person says with whom he shares: a phone number or an e-mail address, typed, chosen in
 * the phone's contacts or among those he has shared with before. The account behind it is looked up.
 */
export function useRecipient(memory: Memory, host?: FlashHostRef) {
  const [isPhone, setPhone] = useState(true);
  const [text, setText] = useState('');
  /** the account that was found, or why there is none */
  const [info, setInfo] = useState<UserRecord | string | null>(null);
  const [isLooking, setLooking] = useState(false);
  const [sharedUsers, setSharedUsers] = useState<SharedUsers>({ phoneUsers: [], emailUsers: [] });

  useEffect(() => void memory.read().then(setSharedUsers), [memory]);

  useEffect(() => {
    if (!canLookUp(text, isPhone)) return;
    let isCurrent = true;
    const timer = setTimeout(async () => {
      setLooking(true);
      const found = await getInfoByPhone(isPhone ? _getPhoneNonCode(text) : text.trim()).then(
        ({ data }) => data,
        messageOf,
      );
      // What is found belongs to the text that was asked for.
      if (isCurrent) setInfo(found);
      if (isCurrent) setLooking(false);
    }, PAUSE);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
      setLooking(false);
    };
  }, [text, isPhone]);

  const type = (next: string) => {
    setText(next);
    setInfo(null);
  };
  const account = info && typeof info === 'object' ? info : undefined;
  return {
    isPhone,
    text,
    info,
    isLooking,
    sharedUsers,
    type,
    switchTo(toPhone: boolean) {
      setPhone(toPhone);
      type('');
    },
    async openContact() {
      const phone = await pickPhoneOfContact(host);
      if (phone) type(phone);
    },
    /** the suggestion that stands in the field */
    isSelected: ({ phone, email }: SharedUserEntry) => text === (isPhone ? phone : email),
    isEmpty: !text.trim(),
    /** Whom he means; nobody after a warning that the text names none. */
    recipient(): Recipient | undefined {
      const fault = isPhone
        ? !isValidPhoneNumber(text) && 'incorrectPhone'
        : !checkValidateEmail(text.trim()) && 'emailIncorrectFormat';
      if (info === null && fault)
        return flashMessageShowWarning(translate(fault), host) as undefined;
      const field = recipientField(text, isPhone);
      const { phone, email } = currentUser() ?? {};
      if ('phone' in field ? field.phone === phone : field.email === email)
        return flashMessageShowWarning(translate('cannotShareToYourself'), host) as undefined;
      return { field, account };
    },
    /** It has been shared: offers him the next time, and empties the form for somebody else. */
    async done(to: Recipient, isTextKept = false) {
      type(isTextKept ? text : '');
      if (to.account) setSharedUsers(await memory.save(to.account));
    },
  };
}
export type RecipientState = ReturnType<typeof useRecipient>;
