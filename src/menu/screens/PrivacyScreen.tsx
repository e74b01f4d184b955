import type { StaticScreenProps } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { WEBSITE_COMPANY_LINK } from '../../app/server/urls';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { AppBar } from '../../components/AppBar';
import { LoadingView } from '../../components/LoadingView';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { TextButton } from '../../components/TextButton';
import { TextView } from '../../components/TextView';
import { WebView } from '../../platform/webView';

type PrivacyScreenProps = StaticScreenProps<{ link?: string } | undefined>;

const TITLE = 'Điều khoản';

/** The terms of use, or another page of the maker. */
export function PrivacyScreen({ route }: PrivacyScreenProps) {
  const styles = useStyles();
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  return (
    <View style={styles.screen}>
      <AppBar title={TITLE} onBackPress />
      {state === 'failed' ? (
        <Message picture={ImageRegistry.noNetwork} text={translate('error_load_data')}>
          <TextButton
            text={translate('retry')}
            icon="refresh"
            onPress={() => setState('loading')}
          />
        </Message>
      ) : (
        <View style={styles.page}>
          <WebView
            address={route.params?.link || WEBSITE_COMPANY_LINK}
            title={TITLE}
            onLoad={() => setState('shown')}
            onError={() => setState('failed')}
            style={styles.page}
          />
          {state === 'loading' ? (
            <View style={styles.loading}>
              <LoadingView />
              <TextView text="loading ..." />
            </View>
          ) : null}
        </View>
      )}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
  page: { flex: 1 },
  loading: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.m,
    backgroundColor: palette.background,
  },
}));
