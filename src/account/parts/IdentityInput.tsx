import { type ReactNode, useRef, useState } from 'react';
import { View } from 'react-native';
import { checkValidateEmail, formatPhone } from '../../app/helpers/values';
import { type TextKey, translate } from '../../app/texts/translate';
import { TextInputForm } from '../../components/fields/TextInputForm';
import {
  type PhoneFormHandle,
  TextInputPhoneForm,
} from '../../components/fields/TextInputPhoneForm';
import type { Identity } from '../codes';
import { InputWrapper } from './InputWrapper';

/** What a person enters to name his account: a phone number or an e-mail address. */
export function useIdentity() {
  const [isPhone, setIsPhone] = useState(true);
  const [phone, setPhone] = useState('');
  const [email, setEmail] = useState('');
  const phoneForm = useRef<PhoneFormHandle>(null);
  return {
    isPhone,
    setIsPhone,
    /** The other one is emptied, so that only one of them can be meant. */
    switchTo: (toPhone: boolean) => {
      if (toPhone) setEmail('');
      else phoneForm.current?.setPhone('');
      setIsPhone(toPhone);
    },
    setPhone,
    email,
    setEmail,
    phoneForm,
    identity: (): Identity => ({ isPhone, value: isPhone ? formatPhone(phone) : email.trim() }),
    fault: (): TextKey | undefined => {
      // The country's code alone is no number.
      if (isPhone) return phoneForm.current?.getPhoneNonCode().trim() ? undefined : 'phoneEmpty';
      if (!email.trim()) return 'emailEmpty';
      return checkValidateEmail(email.trim()) ? undefined : 'emailIncorrectFormat';
    },
  };
}

interface IdentityInputProps {
  of: ReturnType<typeof useIdentity>;
  error?: string;
  onEdit: () => void;
  onSubmit: () => void;
  /** a button at the end of the field */
  right?: ReactNode;
}

export function IdentityInput({ of, error, onEdit, onSubmit, right }: IdentityInputProps) {
  return (
    <InputWrapper style={{ marginTop: 8 }} error={error}>
      {/* Both stay mounted, so that either can be filled in before it shows. */}
      <View style={{ flex: 1, display: of.isPhone ? 'flex' : 'none' }}>
        <TextInputPhoneForm
          ref={of.phoneForm}
          placeholder={translate('phone')}
          keyboardType="numeric"
          returnKeyLabel={translate('next')}
          onPhoneChanger={(phone) => {
            of.setPhone(phone);
            onEdit();
          }}
          onSubmitEditing={onSubmit}
        />
      </View>
      <View style={{ flex: 1, display: of.isPhone ? 'none' : 'flex' }}>
        <TextInputForm
          iconName="mail"
          placeholder={translate('enterEmail')}
          keyboardType="email-address"
          value={of.email}
          onChangeText={(email) => {
            of.setEmail(email);
            onEdit();
          }}
          onSubmitEditing={onSubmit}
        />
      </View>
      {right}
    </InputWrapper>
  );
}
