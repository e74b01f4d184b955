import { useEffect, useMemo, useRef } from 'react';
import { ScrollView } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { useAppDispatch, useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles } from '../../app/theme/theme';
import { fontSize, space } from '../../app/theme/tokens';
import { type DeviceRoute, IfDevice } from '../../components/devices/IfDevice';
import { SettingsButton } from '../../components/devices/SettingsButton';
import { PullToRefresh } from '../../components/fetched/PullToRefresh';
import { ScreenFrame } from '../../components/pages/ScreenFrame';
import { TextView } from '../../components/TextView';
import { ListDevice } from '../../components/tiles/ListDevice';
import { askForState } from '../../device/askForState';
import { fetchListRoom } from '../../device/loading';
import { getDeviceById } from '../../device/lookup';
import { remotesOf } from '../library';
import { AddRemote, type AddRemoteHandle } from '../parts/AddRemote';

/** An infrared hub, or a fan that is one, with the remotes that it sends for. */
export const IRScreen = ({ route }: DeviceRoute) => (
  <IfDevice route={route}>{(device) => <Hub hub={device} />}</IfDevice>
);

function Hub({ hub }: { hub: DeviceRecord }) {
  const styles = useStyles();
  const dispatch = useAppDispatch();
  const rooms = useAppSelector((state) => state.room.room);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the remotes are read from the rooms
  const remotes = useMemo(() => remotesOf(hub.topicpub), [hub.topicpub, rooms]);
  const adding = useRef<AddRemoteHandle>(null);

  const { id } = hub;
  const count = remotes.length;
  // The hub tells whether it is online; a new remote waits for that too.
  useEffect(() => {
    const now = getDeviceById(id);
    if (now && count >= 0) askForState([now]);
  }, [id, count]);

  return (
    <ScreenFrame
      title={hub.name}
      right={<SettingsButton device={hub} label="ir.settings" />}
      action={{ text: translate('ir.addRemote'), onPress: () => adding.current?.open() }}
    >
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={
          <PullToRefresh refreshing={false} onRefresh={() => void dispatch(fetchListRoom('ir'))} />
        }
      >
        <TextView
          text={count ? translate('ir.numRemotes', { num: count }) : translate('ir.noRemotes')}
          style={styles.count}
        />
        <ListDevice data={remotes} />
      </ScrollView>
      <AddRemote ref={adding} hub={hub} />
    </ScreenFrame>
  );
}

const useStyles = makeStyles((palette) => ({
  page: { padding: space.m, paddingBottom: space.xxxl, gap: space.s },
  count: { marginLeft: space.s, fontSize: fontSize.body, color: palette.textSubTitle },
}));
