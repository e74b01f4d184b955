import type { Ref } from 'react';
import { translate } from '../../app/texts/translate';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import type { ConfigKind } from '../common/kinds';
import { getIconOption, getTextOption, openMethod } from '../common/methods';

interface ConfigOptionSheetProps {
  ref: Ref<SheetHandle>;
  item: ConfigKind;
  /** those beside the one that is shown */
  methods: readonly string[];
}

/** The other ways in which a device can be added. */
export const ConfigOptionSheet = ({ ref, item, methods }: ConfigOptionSheetProps) => (
  <AppBottomSheetMenu
    ref={ref}
    title={translate('selectText')}
    height={0.6}
    items={methods.map((method) => ({
      title: getTextOption(method),
      icon: getIconOption(method),
      onPress: () => openMethod(method, item),
    }))}
  />
);
