import { useRef, useState } from 'react';
import { View } from 'react-native';
import { translate } from '../../src/app/texts/translate';
import { useTheme } from '../../src/app/theme/theme';
import { CountryPicker } from '../../src/components/fields/CountryPicker';
import { IconTextInput } from '../../src/components/fields/IconTextInput';
import { InputText } from '../../src/components/fields/InputText';
import { PasswordTextInputView } from '../../src/components/fields/PasswordTextInputView';
import { SearchBox } from '../../src/components/fields/SearchBox';
import { TextInputForm } from '../../src/components/fields/TextInputForm';
import { TextInputLine } from '../../src/components/fields/TextInputLine';
import { TextInputPhoneForm } from '../../src/components/fields/TextInputPhoneForm';
import { TextInputView } from '../../src/components/fields/TextInputView';
import type { SheetHandle } from '../../src/components/sheets/Sheet';
import { Case } from '../Case';
import { Opener } from '../Opener';

export default function Inputs() {
  const palette = useTheme();
  const [text, setText] = useState('Kitchen');
  const [search, setSearch] = useState('lamp');
  const [isHidden, setHidden] = useState(true);
  const countries = useRef<SheetHandle>(null);
  return (
    <>
      <Case title="TextInputView">
        <TextInputView label={translate('name')} value={text} onChangeText={setText} />
        <TextInputView label={translate('address')} placeholder="Street and number" />
        <TextInputView label="Serial number" value="SW4-0012" editable={false} />
        <TextInputView label="Note" multiline />
      </Case>
      <Case title="PasswordTextInputView">
        <PasswordTextInputView
          isPassword
          label={translate('password')}
          leftIcon="lock-closed"
          value={text}
          onChangeText={setText}
        />
      </Case>
      <Case title="IconTextInput">
        <IconTextInput
          border
          isPassword
          leftIconName="lock-closed"
          placeholder={translate('password')}
        />
      </Case>
      <Case title="TextInputForm, TextInputLine">
        <View style={{ backgroundColor: palette.item, borderRadius: 16, paddingHorizontal: 8 }}>
          <TextInputForm iconName="person-outline" placeholder={translate('name')} />
          <TextInputLine />
          <TextInputForm
            iconName="lock-closed-outline"
            placeholder={translate('password')}
            secureTextEntry={isHidden}
            iconRightName={isHidden ? 'eye-outline' : 'eye-off-outline'}
            iconRightLabel="Show the password"
            onPressIcon={() => setHidden(!isHidden)}
          />
        </View>
      </Case>
      <Case title="TextInputPhoneForm">
        <View style={{ backgroundColor: palette.item, borderRadius: 16, paddingHorizontal: 8 }}>
          <TextInputPhoneForm placeholder={translate('phone')} keyboardType="number-pad" />
        </View>
      </Case>
      <Case title="CountryPicker">
        <Opener text={translate('chooseCountry')} onPress={() => countries.current?.open()} />
        <CountryPicker ref={countries} onSelect={({ name }) => setText(name)} />
      </Case>
      <Case title="SearchBox">
        <SearchBox placeholder="Search for a device" value={search} onChangeText={setSearch} />
      </Case>
      <Case title="InputText">
        <InputText placeholder="A plain field" style={{ padding: 12, borderRadius: 8 }} />
      </Case>
    </>
  );
}
