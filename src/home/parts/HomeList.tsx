import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useMemo, useState } from 'react';
import { StatusBar, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppSelector } from '../../app/store';
import { createBarStyle } from '../../app/theme/styles';
import { makeStyles } from '../../app/theme/theme';
import { space } from '../../app/theme/tokens';
import { useMakingWay } from '../../components/lists/Corner';
import { LongList, type LongListProps } from '../../components/lists/LongList';
import { columns } from '../../components/tiles/TileCell';
import { HomeHeader, type HomeHeaderProps } from '../header/HomeHeader';
import { HOME_PICTURE_HEIGHT } from '../header/picture';
import { RenderBotScreen } from '../header/RenderBotScreen';
import { NotifyAgent, NotifyAppVersion } from '../header/StatusStrips';
import { ConnectionLine } from './ConnectionLine';
import { HomeRefresh } from './HomeRefresh';

interface HomeListProps<Line> extends LongListProps<Line>, HomeHeaderProps {
  /** between the head and the lines */
  children?: ReactNode;
  /** told which way the list goes: 1 down, 0 up */
  away: SharedValue<number>;
}

/** What all home screens have in common: the picture of the house, the cards on it, and a long list below. */
export function HomeList<Line>(props: HomeListProps<Line>) {
  const { openSheetHouse, openSheetSupport, openSheetOptions, openAddDevice, ...others } = props;
  const { children, away, ...list } = others;
  const styles = useStyles();
  const { top } = useSafeAreaInsets();
  const makeWay = useMakingWay(away);
  const [isPictureGone, setPictureGone] = useState(false);
  const houseId = useAppSelector((state) => state.house.house?.id);
  // It stays as it is while the lines change.
  const head = useMemo(
    () => (
      <View style={styles.head}>
        <View style={styles.picture}>
          <HomeHeader {...{ openSheetHouse, openSheetSupport, openSheetOptions, openAddDevice }} />
        </View>
        <RenderBotScreen />
        <ConnectionLine />
        <NotifyAppVersion />
        <NotifyAgent />
        {children}
      </View>
    ),
    [styles, openSheetHouse, openSheetSupport, openSheetOptions, openAddDevice, children],
  );
  return (
    <View style={styles.screen}>
      <LongList
        of={houseId}
        numColumns={columns()}
        {...list}
        contentContainerStyle={styles.content}
        ListHeaderComponent={head}
        onScroll={({ nativeEvent }) => {
          const { y } = nativeEvent.contentOffset;
          setPictureGone(y > HOME_PICTURE_HEIGHT);
          makeWay(y);
        }}
        refreshControl={<HomeRefresh offset={top} />}
      />
      {isPictureGone ? <StatusBarGround height={top} /> : null}
    </View>
  );
}

/** Lies under the phone's status bar once the picture has left it. */
function StatusBarGround({ height }: { height: number }) {
  const styles = useStyles();
  const isFocused = useIsFocused();
  const barStyle = useAppSelector(({ theme }) => createBarStyle(theme.name));
  return (
    <View style={[styles.ground, { height }]}>
      {isFocused ? <StatusBar barStyle={barStyle} /> : null}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  screen: { flex: 1, backgroundColor: palette.background },
  // The last tiles can be moved up from under the microphone.
  content: { paddingHorizontal: space.m - space.xs, paddingBottom: 84 },
  head: { paddingHorizontal: space.xs },
  picture: { marginHorizontal: -space.m },
  ground: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: 0,
    backgroundColor: palette.background,
  },
}));
