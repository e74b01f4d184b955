import type { Ref } from 'react';
import {
  KEY_ADD_MOTEL_ROOM_SCREEN,
  KEY_EDIT_LIST_MOTEL_ROOM_SCREEN,
  KEY_NAME_LIST_DEVICE_CONFIG,
} from '../../app/constants/routes';
import { flashMessageShowWarning } from '../../app/flash';
import { isIos } from '../../app/helpers/phone';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { currentUser } from '../../app/session';
import { type TextKey, translate } from '../../app/texts/translate';
import { RightActionIcon } from '../../components/RightActionIcon';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { isOwenHouse, isUserDemo } from '../../device/rights';

const open = (route: string, isAllowed = true, refusal: TextKey = 'noAdmin') =>
  isAllowed ? RootNavigator.navigate(route) : flashMessageShowWarning(translate(refusal));

/** What can be added to a house with rented rooms. */
export function BottomSheetAdd({ ref }: { ref: Ref<SheetHandle> }) {
  const right = <RightActionIcon />;
  const items = [
    {
      title: translate('addDevice'),
      icon: 'lightbulb-on-outline',
      right,
      onPress: () =>
        open(
          KEY_NAME_LIST_DEVICE_CONFIG,
          !isUserDemo(currentUser()),
          'user.userDemoCanNotAddDevice',
        ),
    },
    {
      title: translate('motel.arrangeRoom'),
      icon: 'sort',
      right,
      onPress: () => open(KEY_EDIT_LIST_MOTEL_ROOM_SCREEN),
    },
    {
      title: translate('addRoom'),
      icon: 'plus',
      right,
      onPress: () => open(KEY_ADD_MOTEL_ROOM_SCREEN, isOwenHouse()),
    },
  ];
  return (
    <AppBottomSheetMenu
      ref={ref}
      title={translate('settingOptions')}
      height={isIos ? 0.6 : 0.5}
      items={items}
    />
  );
}
