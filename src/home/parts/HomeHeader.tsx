import { View } from 'react-native';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, fontWeight, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { TextView } from '../../components/TextView';
import { Touch } from '../../components/Touch';

export interface HomeHeaderProps {
  openSheetOptions?: () => void;
  openSheetSupport?: () => void;
  openSheetHouse?: () => void;
}

/** The name of the house, by which one goes to another, and the way to help and options. */
export function HomeHeader(props: HomeHeaderProps) {
  const styles = useStyles();
  const palette = useTheme();
  const name = useAppSelector((state) => state.house.house?.name);
  return (
    <View style={styles.row}>
      <Touch
        aria-label={`${name ?? ''} ${translate('houseManagement')}`.trim()}
        onPress={props.openSheetHouse}
        style={styles.house}
      >
        <TextView text={name ?? translate('home')} numberOfLines={1} style={styles.name} />
        <IconView icon="chevron-down" iconSize={24} iconColor={palette.text} iconStyle={bare} />
      </Touch>
      <RoundButton
        icon="face-agent"
        label={translate('support')}
        onPress={props.openSheetSupport}
      />
      <RoundButton
        icon="tune-variant"
        label={translate('selectText')}
        onPress={props.openSheetOptions}
      />
    </View>
  );
}

interface RoundButtonProps {
  icon: string;
  label: string;
  onPress?: () => void;
}

const RoundButton = ({ icon, label, onPress }: RoundButtonProps) => (
  <Touch aria-label={label} onPress={onPress} style={useStyles().button}>
    <IconView icon={icon} iconSize={22} iconColor={useTheme().icon} iconStyle={bare} />
  </Touch>
);

const bare = { margin: 0 };
const useStyles = makeStyles((palette) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  house: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    paddingLeft: space.xs,
    gap: space.xs,
  },
  name: { flexShrink: 1, fontSize: fontSize.title, fontWeight: fontWeight.heavy },
  button: {
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: palette.item,
  },
}));
