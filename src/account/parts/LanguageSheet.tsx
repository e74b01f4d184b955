import type { Ref } from 'react';
import { useAppSelector } from '../../app/store';
import { type LanguageCode, languageCodes, translate } from '../../app/texts/translate';
import { CountryFlag } from '../../components/fields/CountryFlag';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { changeLanguage, flagOfLanguage } from '../language';

// Each language has its own flag component, so that a row keeps it when the sheet is drawn again.
const entries = languageCodes.map((code) => ({
  code,
  svgComponent: () => <CountryFlag code={flagOfLanguage[code]} />,
}));

interface LanguageSheetProps {
  ref?: Ref<SheetHandle>;
  onSelect?: (language: LanguageCode) => void;
}

/** The languages of the app; a choice changes the texts at once. */
export function LanguageSheet({ ref, onSelect = changeLanguage }: LanguageSheetProps) {
  const current = useAppSelector((state) => state.setting.language);
  return (
    <AppBottomSheetMenu
      ref={ref}
      title={translate('language')}
      items={entries.map((entry) => ({
        ...entry,
        title: translate(entry.code),
        isCurrent: entry.code === current,
        onPress: () => onSelect(entry.code),
      }))}
    />
  );
}
