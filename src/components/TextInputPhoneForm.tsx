import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { TextInput, View } from 'react-native';
import { translate } from '../app/texts/translate';
import { makeStyles, useTheme } from '../app/theme/theme';
import { space } from '../app/theme/tokens';
import { CountryFlag } from './CountryFlag';
import { CountryPicker } from './CountryPicker';
import { IconView } from './IconView';
import {
  internationalNumber,
  restoredCallingCode,
  serverNumber,
  storedCallingCode,
} from './phoneNumber';
import type { SheetHandle } from './sheets/Sheet';
import { ROW_HEIGHT, RowButton, type TextInputFormProps } from './TextInputForm';
import { TextView } from './TextView';
import { Touch } from './Touch';
import { useSetState } from './useSetState';

export interface PhoneFormHandle {
  /** the number to send to the server */
  getPhone: () => string;
  /** 0 for Vietnam */
  callingCode: () => string | 0;
  codeText: () => string;
  getPhoneNonCode: () => string;
  onSelectCountry: (callingCode: string | number, code: string) => void;
  setPhone: (text: string) => void;
  /** does nothing; the country is chosen with `onSelectCountry` */
  setCountryCode: (code?: unknown) => void;
}

interface TextInputPhoneFormProps
  extends Omit<TextInputFormProps, 'iconStyle' | 'iconRightName' | 'onChangeText'> {
  ref?: Ref<PhoneFormHandle>;
  /** the text at the start; later ones are set with `setPhone` */
  value?: string;
  /** gets "+", the calling code and the rest of the number after every change */
  onPhoneChanger?: (phone: string) => void;
}

/** A phone number with its country. */
export function TextInputPhoneForm(props: TextInputPhoneFormProps) {
  const { ref, value = '', onPhoneChanger, iconName, onPressIcon, ...others } = props;
  const { iconRightLabel, refInput, style, ...rest } = others;
  const palette = useTheme();
  const styles = useStyles();
  const phone = useSetState(value);
  const [country, setCountry] = useState({ code: 'VN', callingCode: '84' });
  const picker = useRef<SheetHandle>(null);

  const select = (next: typeof country) => {
    if (!next.callingCode) return;
    setCountry(next);
    onPhoneChanger?.(internationalNumber(phone.value, next.callingCode));
  };
  useImperativeHandle(ref, () => ({
    getPhone: () => serverNumber(phone.value, country.callingCode),
    callingCode: () => storedCallingCode(country.callingCode),
    codeText: () => country.code,
    getPhoneNonCode: () => phone.value.replace(/^0/, ''),
    onSelectCountry: (callingCode, code) => {
      if (code)
        select({
          code: code.toUpperCase(),
          callingCode: restoredCallingCode(callingCode, code),
        });
    },
    setPhone: phone.setValue,
    setCountryCode: () => {},
  }));
  return (
    <View style={styles.row}>
      <Touch
        aria-label={`${translate('chooseCountry')}: ${country.code} +${country.callingCode}`}
        onPress={() => picker.current?.open()}
        style={styles.country}
      >
        <CountryFlag code={country.code} />
        <TextView text={`+${country.callingCode}`} style={styles.callingCode} />
        <IconView
          icon="chevron-down"
          iconSize={18}
          iconColor={palette.textHind}
          iconStyle={styles.icon}
        />
      </Touch>
      <TextInput
        aria-label={rest.placeholder}
        {...rest}
        ref={refInput}
        value={phone.value}
        onChangeText={(text) => {
          phone.setValue(text);
          onPhoneChanger?.(internationalNumber(text, country.callingCode));
        }}
        autoCapitalize="none"
        allowFontScaling={false}
        placeholderTextColor={palette.textHind}
        style={[style, styles.field]}
      />
      {iconName ? <RowButton icon={iconName} label={iconRightLabel} onPress={onPressIcon} /> : null}
      <CountryPicker ref={picker} onSelect={select} />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  row: { flexDirection: 'row', alignItems: 'center', height: ROW_HEIGHT, padding: 10 },
  country: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    height: ROW_HEIGHT,
    paddingRight: space.s,
    borderRightWidth: 0.6,
    borderRightColor: palette.textInputBorder,
  },
  callingCode: { fontSize: 17 },
  icon: { margin: 0 },
  field: {
    flex: 1,
    minWidth: 0,
    height: ROW_HEIGHT,
    marginLeft: space.s,
    outlineWidth: 0,
    fontSize: 17,
    color: palette.text,
  },
}));
