import { RootNavigator } from '../../app/navigation/RootNavigator';
import { useLanguage } from '../../app/slices/setting';
import { type LanguageCode, languageCodes, translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { IconView } from '../../components/IconView';
import { AppBar } from '../../components/pages/AppBar';
import { MenuCard } from '../../components/rows/MenuCard';
import { MenuFrame } from '../../components/rows/MenuFrame';
import { endIcon } from '../../components/rows/rowEnd';
import { chooseLanguage } from '../displaySettings';

export function Language() {
  const palette = useTheme();
  const current = useLanguage();
  const choose = (language: LanguageCode) => {
    chooseLanguage(language);
    RootNavigator.goBack();
  };
  return (
    <MenuFrame header={<AppBar title={translate('settingLanguage')} onBackPress />}>
      <MenuCard
        entries={languageCodes.map((code) => ({
          icon: 'translate',
          text: translate(code),
          onPress: () => choose(code),
          'aria-checked': code === current,
          right: (
            <IconView
              icon={code === current ? 'check-circle' : 'circle-outline'}
              iconSize={22}
              iconColor={code === current ? palette.main : palette.icon}
              iconStyle={endIcon}
            />
          ),
        }))}
      />
    </MenuFrame>
  );
}
