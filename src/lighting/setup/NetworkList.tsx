import { ScrollView } from 'react-native';
import { flashMessageShowWarning } from '../../app/flash';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { Card } from '../../components/Card';
import { MenuItem } from '../../components/MenuItem';
import { RightActionIcon } from '../../components/RightActionIcon';
import { TextView } from '../../components/TextView';
import { checkOnline } from '../../device/DeviceStatus';
import { followersOf, getListNetKey, type LedNetwork } from './networks';

/** Lamps that a root can look after */
const MOST = 100;

/** Can it take in a new lamp now? Says why not. */
function isOpen(network: LedNetwork): boolean {
  const { root } = network;
  const isLost = !!root && !checkOnline(root);
  const isFull = followersOf(network, false).length >= MOST;
  if (isLost) flashMessageShowWarning(translate('deviceOffLine'));
  else if (isFull) flashMessageShowWarning(translate('DriverLed.outOfRange'));
  return !isLost && !isFull;
}

interface NetworkListProps {
  onChoose: (network: LedNetwork) => void;
  /** also offers to begin a new one */
  onNew?: () => void;
}

/** Which lamps of the house is a new one to work with? */
export function NetworkList({ onChoose, onNew }: NetworkListProps) {
  const styles = useStyles();
  const networks = getListNetKey(useAppSelector((state) => state.room.room));
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <TextView text={translate('DriverLed.chooseNetwork')} style={styles.hint} />
      <Card style={styles.card}>
        {networks.map((network) => (
          <MenuItem
            key={network.netkey}
            icon="lightbulb-group-outline"
            text={network.root?.name ?? translate('DriverLed.noRoot')}
            sub={followersOf(network, false)
              .map(({ name }) => name)
              .join(', ')}
            numberOfLinesSub={2}
            right={<RightActionIcon />}
            onPress={() => isOpen(network) && onChoose(network)}
          />
        ))}
        {onNew ? (
          <MenuItem
            icon="plus"
            text={translate('DriverLed.addRootLed')}
            right={<RightActionIcon />}
            onPress={onNew}
          />
        ) : null}
      </Card>
    </ScrollView>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.l, gap: space.m },
  hint: {
    textAlign: 'center',
    fontSize: fontSize.body,
    lineHeight: 22,
    color: palette.textSubTitle,
  },
  card: { alignItems: 'stretch', borderRadius: radius.l, paddingVertical: space.xs },
}));
