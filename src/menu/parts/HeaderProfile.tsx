import { View } from 'react-native';
import { isIpadOrTablet } from '../../app/helpers/phone';
import type { UserRecord } from '../../app/records';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, space } from '../../app/theme/tokens';
import { AvatarView } from '../../components/pictures/AvatarView';
import { RightActionIcon } from '../../components/rows/RightActionIcon';
import { scaled } from '../../components/scale';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';
import { isUserAgentAccountTest } from '../../device/rights/rights';

interface HeaderProfileProps {
  user: Partial<UserRecord>;
  onPressAvatar?: () => void;
}

export function HeaderProfile({ user, onPressAvatar }: HeaderProfileProps) {
  const styles = useStyles();
  const palette = useTheme();
  return (
    <Touch disabled={!onPressAvatar} onPress={onPressAvatar} style={styles.row}>
      <AvatarView user={user} sizeAvatar={scaled(isIpadOrTablet() ? 36 : 55)} sizeBorder={4} />
      <View style={styles.texts}>
        <TextView text={user.name} numberOfLines={2} style={styles.name} />
        <TextView text={user.phone || user.email} style={styles.contact}>
          {isUserAgentAccountTest(user) ? ' - TK TEST TB' : ''}
        </TextView>
      </View>
      <RightActionIcon color={palette.icon} />
    </Touch>
  );
}

const useStyles = makeStyles((palette) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.m,
    paddingLeft: space.xl,
    paddingRight: space.l,
  },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: fontSize.title, fontWeight: fontWeight.bold },
  contact: { fontSize: fontSize.body, color: palette.subText },
}));
