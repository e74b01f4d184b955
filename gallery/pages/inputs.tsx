import { useState } from 'react';
import { View } from 'react-native';
import { translate } from '../../src/app/texts/translate';
import { useTheme } from '../../src/app/theme/theme';
import { InputText } from '../../src/components/InputText';
import { SearchBox } from '../../src/components/SearchBox';
import { TextInputForm } from '../../src/components/TextInputForm';
import { TextInputLine } from '../../src/components/TextInputLine';
import { TextInputPhoneForm } from '../../src/components/TextInputPhoneForm';
import { TextInputView } from '../../src/components/TextInputView';
import { Case } from '../Case';

export default function Inputs() {
  const palette = useTheme();
  const [text, setText] = useState('Kitchen');
  const [search, setSearch] = useState('lamp');
  const [isHidden, setHidden] = useState(true);
  return (
    <>
      <Case title="TextInputView">
        <TextInputView label={translate('name')} value={text} onChangeText={setText} />
        <TextInputView label={translate('address')} placeholder="Street and number" />
        <TextInputView label="Serial number" value="SW4-0012" editable={false} />
        <TextInputView label="Note" multiline />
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
      <Case title="SearchBox">
        <SearchBox placeholder="Search for a device" value={search} onChangeText={setSearch} />
      </Case>
      <Case title="InputText">
        <InputText placeholder="A plain field" style={{ padding: 12, borderRadius: 8 }} />
      </Case>
    </>
  );
}
