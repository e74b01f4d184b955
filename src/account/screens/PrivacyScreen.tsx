import type { StaticScreenProps } from '@react-navigation/native';
import { WEBSITE_COMPANY_LINK } from '../../app/server/urls';
import { makeStyles } from '../../app/theme/theme';
import { AppBar } from '../../components/pages/AppBar';
import { WebPage } from '../../components/pages/WebPage';
import { ScreenEnd } from '../../components/pages/WindowRoom';

type PrivacyScreenProps = StaticScreenProps<{ link?: string } | undefined>;

const TITLE = 'Điều khoản';

/** The terms of use, or another page of the maker. */
export function PrivacyScreen({ route }: PrivacyScreenProps) {
  return (
    <ScreenEnd style={useStyles().screen}>
      <AppBar title={TITLE} onBackPress />
      <WebPage address={route.params?.link || WEBSITE_COMPANY_LINK} title={TITLE} />
    </ScreenEnd>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
}));
