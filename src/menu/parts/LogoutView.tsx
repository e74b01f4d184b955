import { useState } from 'react';
import { logout } from '../../account/signOut';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { ModalYesNo } from '../../components/ModalYesNo';
import { MenuCard } from './MenuCard';

/** The row that signs out, after a question. */
export function LogoutView() {
  const palette = useTheme();
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <MenuCard
        entries={[
          {
            icon: 'logout',
            iconColor: palette.red,
            text: translate('logout'),
            onPress: () => setAsking(true),
          },
        ]}
      />
      <ModalYesNo
        isVisible={isAsking}
        title={translate('logout')}
        message={translate('logoutMessage')}
        yesText={translate('logout')}
        color={palette.btnRed}
        onHind={() => setAsking(false)}
        onYes={() => {
          setAsking(false);
          logout();
        }}
      />
    </>
  );
}
