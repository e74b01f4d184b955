import { StyleSheet } from 'react-native';
import { useTheme } from '../../app/theme/theme';
import { TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { Touch } from '../../components/Touch';

/** The cross in the upper right corner of a card. */
export const RemoveButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Touch aria-label={label} onPress={onPress} style={styles.button}>
    <IconView
      icon="close-circle"
      iconSize={22}
      iconColor={useTheme().red}
      iconStyle={styles.icon}
    />
  </Touch>
);

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: TOUCH,
    height: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
  },
  icon: { margin: 0 },
});
