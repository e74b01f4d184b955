import { useRef, useState } from 'react';
import { BirthdaySheet } from '../../account/parts/BirthdaySheet';
import { useBusy } from '../../account/parts/useBusy';
import { KEY_NAME_LANGUAGE, KEY_NAME_LOGIN_HISTORY } from '../../app/constants/routes';
import { SEX_FEMALE, SEX_MALE } from '../../app/constants/sexes';
import { flashMessageShowWarning } from '../../app/flash';
import { formatDate } from '../../app/helpers/dates';
import { equalVal } from '../../app/helpers/values';
import type { UserRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { space } from '../../app/theme/tokens';
import { AppBar } from '../../components/AppBar';
import { ModalTextInput } from '../../components/ModalTextInput';
import { AppBottomSheetMenu } from '../../components/sheets/AppBottomSheetMenu';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { AvatarEditor } from '../parts/AvatarEditor';
import { place } from '../parts/entries';
import { LogoutView } from '../parts/LogoutView';
import { MenuCard } from '../parts/MenuCard';
import { MenuFrame } from '../parts/MenuFrame';
import { PasswordDialog } from '../parts/PasswordDialog';
import { RemovalView } from '../parts/RemovalView';
import { doChangerBirthday, doChangerName, doChangerSex } from '../profile';

/** Who the signed-in person is to the app, and what he can change about it. */
export function ProfileScreen() {
  const user = useAppSelector((state) => state.user);
  useAppSelector((state) => state.setting.language);
  const { isBusy, run } = useBusy();
  const [dialog, setDialog] = useState<'name' | 'password'>();
  const [passwordRound, setPasswordRound] = useState(0);
  const birthdays = useRef<SheetHandle>(null);
  const sexes = useRef<SheetHandle>(null);
  const close = () => setDialog(undefined);

  /** Changes something about the user; he may have been signed out by another phone meanwhile. */
  const change = (act: (user: UserRecord) => Promise<void>) => {
    const now = currentUser();
    if (now) run(() => act(now));
  };
  const saveName = (name: string) => {
    if (!name.trim())
      return flashMessageShowWarning(
        translate('error_data_empty', { data: translate('username') }),
      );
    if (name !== user.name) change((now) => doChangerName(now, name).then(close));
  };

  return (
    <MenuFrame header={<AppBar title={translate('profile')} onBackPress />} bottom={space.xxl}>
      <AvatarEditor user={user} />
      <MenuCard
        entries={[
          {
            icon: 'account-outline',
            text: translate('username'),
            sub: user.name || translate('notEntered'),
            onPress: () => setDialog('name'),
          },
          {
            icon: 'cake-variant-outline',
            text: translate('user.dateOfBirth'),
            sub: user.birth_day
              ? formatDate(user.birth_day.replaceAll('/', '-'), 'DD/MM/YYYY')
              : translate('notEntered'),
            onPress: () => birthdays.current?.open(),
          },
          {
            icon: 'human-male-female',
            text: translate('sex'),
            sub: translate(equalVal(user.sex, SEX_MALE) ? 'male' : 'female'),
            onPress: () => sexes.current?.open(),
          },
        ]}
      />
      <MenuCard
        entries={[
          {
            icon: 'lock-outline',
            text: translate('changePassword'),
            onPress: () => {
              setPasswordRound(passwordRound + 1);
              setDialog('password');
            },
          },
          place('history', translate('loginHistory'), KEY_NAME_LOGIN_HISTORY),
          place('translate', translate('settingLanguage'), KEY_NAME_LANGUAGE),
        ]}
      />
      <LogoutView />
      <RemovalView />

      <ModalTextInput
        isVisible={dialog === 'name'}
        title={translate('changeName')}
        text={user.name}
        keepTextAfterSubmit
        isLoading={isBusy}
        yesText={translate('save')}
        onSubmit={saveName}
        onHind={close}
      />
      <PasswordDialog key={passwordRound} isVisible={dialog === 'password'} onHind={close} />
      <BirthdaySheet
        ref={birthdays}
        value={user.birth_day ?? ''}
        onChange={(birthday) => change((now) => doChangerBirthday(now, birthday))}
      />
      <AppBottomSheetMenu
        ref={sexes}
        title={translate('sex')}
        items={[
          {
            title: translate('male'),
            icon: 'gender-male',
            onPress: () => change((now) => doChangerSex(now, SEX_MALE)),
          },
          {
            title: translate('female'),
            icon: 'gender-female',
            onPress: () => change((now) => doChangerSex(now, SEX_FEMALE)),
          },
        ]}
      />
    </MenuFrame>
  );
}
