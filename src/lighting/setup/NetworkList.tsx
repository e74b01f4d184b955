import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView } from 'react-native';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, radius, space } from '../../app/theme/tokens';
import { LoadingViewSmall } from '../../components/fetched/LoadingViewSmall';
import { Card } from '../../components/rows/Card';
import { MenuItem } from '../../components/rows/MenuItem';
import { RightActionIcon } from '../../components/rows/RightActionIcon';
import { TextView } from '../../components/TextView';
import { askDevice } from '../../device/ask';
import { DLedCmd } from '../DLedCmd';
import { followersOf, getListNetKey, type LedNetwork } from './networks';

/** Lamps that a root can look after */
const MOST = 100;

/** ms in which who leads a network says that it is there */
const PATIENCE = 3000;
const isThere = (root: DeviceRecord) =>
  askDevice({
    device: root,
    command: DLedCmd.getCmdGetIndexNewNode(0, root),
    timeout: PATIENCE,
  }).then(
    () => true,
    () => false,
  );

/** By net key, whether its root answers: a new lamp obeys nobody else. Nothing while it is being asked. */
function useRoots(networks: readonly LedNetwork[]) {
  const [answers, setAnswers] = useState<Record<string, boolean | undefined>>({});
  const ask = async ({ netkey, root }: LedNetwork) => {
    const note = (answer?: boolean) => setAnswers((all) => ({ ...all, [netkey]: answer }));
    note();
    note(!root || (await isThere(root)));
  };
  const askNew = useEffectEvent(() =>
    networks.filter(({ netkey }) => !(netkey in answers)).forEach(ask),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: a network may be told of later
  useEffect(() => askNew(), [networks.length]);
  return { answers, ask };
}

interface NetworkListProps {
  onChoose: (network: LedNetwork) => void;
  /** also offers to begin a new one */
  onNew?: () => void;
}

/** Which lamps of the house is a new one to work with? Nobody is asked where there is one answer only. */
export function NetworkList({ onChoose, onNew }: NetworkListProps) {
  const styles = useStyles();
  const networks = getListNetKey(useAppSelector((state) => state.room.room));
  const { answers, ask } = useRoots(networks);
  const choose = (network: LedNetwork) => {
    const { root, netkey } = network;
    if (followersOf(network, false).length >= MOST)
      return flashMessageShowWarning(translate('DriverLed.outOfRange'));
    if (answers[netkey]) return onChoose(network);
    flashMessageShowWarning(translate('deviceSilent', { nameDevice: root?.name }));
    // It may have been switched on since.
    void ask(network);
  };
  const only = onNew || networks.length > 1 ? undefined : networks[0];
  const isOnlyThere = !!only && answers[only.netkey] === true;
  const chooseOnly = useEffectEvent(() => only && choose(only));
  useEffect(() => {
    if (isOnlyThere) chooseOnly();
  }, [isOnlyThere]);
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
            right={
              answers[network.netkey] === undefined ? <LoadingViewSmall /> : <RightActionIcon />
            }
            disabled={answers[network.netkey] === undefined}
            onPress={() => choose(network)}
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
