import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { TextView } from '../../components/TextView';
import { network } from '../../platform/network';
import { NotifyInternet } from '../header/StatusStrips';

/** ms; a connection that is back this fast is not worth a word */
const PATIENCE = 2000;

/** Says why no device can be reached: the phone has no network, or the house's broker does not answer. */
export function ConnectionLine() {
  const palette = useTheme();
  const styles = useStyles();
  const isReached = useAppSelector(
    ({ socket, tcp }) => !!socket.socket?.isConnected() || !!tcp.socket,
  );
  const [hasNetwork, setNetwork] = useState(true);
  const [isLasting, setLasting] = useState(false);
  useEffect(() => network.onChange((state) => setNetwork(state.isConnected !== false)), []);
  useEffect(() => {
    if (isReached) return setLasting(false);
    const timer = setTimeout(() => setLasting(true), PATIENCE);
    return () => clearTimeout(timer);
  }, [isReached]);

  if (isReached) return null;
  if (!hasNetwork) return <NotifyInternet />;
  if (!isLasting) return null;
  return (
    <View style={styles.line} role="status">
      <IconView
        icon="cloud-sync-outline"
        iconSize={20}
        iconColor={palette.textWarning}
        iconStyle={styles.icon}
      />
      <TextView text={translate('home.connecting')} style={styles.text} />
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    marginTop: space.s,
    paddingVertical: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    backgroundColor: palette.bgWarning,
  },
  icon: { margin: 0 },
  text: { flex: 1, fontSize: fontSize.small, color: palette.textWarning },
}));
