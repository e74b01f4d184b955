import { View } from 'react-native';
import { translate } from '../../app/texts/translate';
import { makeStyles, useTheme } from '../../app/theme/theme';
import { fontSize, radius, space, TOUCH } from '../../app/theme/tokens';
import { IconView } from '../IconView';
import { TextView } from '../TextView';
import { Touch } from '../Touch';

interface ReminderProps {
  icon?: string;
  text: string;
  /** where it can be done */
  onPress?: () => void;
  /** The person does not want to see it any more. Left out where it goes by itself. */
  onHide?: () => void;
}

/** Something that waits to be set up: a quiet line below what the screen is for. */
export function Reminder({ icon = 'cog-outline', text, onPress, onHide }: ReminderProps) {
  const palette = useTheme();
  const styles = useStyles();
  return (
    <View style={styles.line}>
      <Touch disabled={!onPress} onPress={onPress} style={styles.touch}>
        <IconView
          icon={onPress ? icon : 'information-outline'}
          iconSize={22}
          iconColor={palette.icon}
          iconStyle={styles.icon}
        />
        <TextView text={text} style={styles.text} />
      </Touch>
      {onHide ? (
        <Touch aria-label={`${translate('close')}: ${text}`} onPress={onHide} style={styles.hide}>
          <IconView
            icon="close"
            iconSize={20}
            iconColor={palette.textSubTitle}
            iconStyle={styles.icon}
          />
        </Touch>
      ) : null}
    </View>
  );
}

const useStyles = makeStyles((palette) => ({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.m,
    backgroundColor: palette.item,
  },
  touch: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: TOUCH,
    paddingLeft: space.m,
    paddingVertical: space.s,
  },
  icon: { margin: 0 },
  text: { flex: 1, fontSize: fontSize.small, color: palette.textSubTitle },
  hide: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
}));
