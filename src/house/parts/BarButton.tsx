import { StyleSheet } from 'react-native';
import { size } from '../../app/theme/metrics';
import { useTheme } from '../../app/theme/theme';
import { TOUCH } from '../../app/theme/tokens';
import { IconView } from '../../components/IconView';
import { Touch } from '../../components/Touch';

interface BarButtonProps {
  icon: string;
  label: string;
  onPress: () => void;
}

/** A button at the right of a screen's header. */
export const BarButton = ({ icon, label, onPress }: BarButtonProps) => (
  <Touch aria-label={label} onPress={onPress} style={styles.button}>
    <IconView
      icon={icon}
      iconSize={size(24)}
      iconColor={useTheme().iconBack}
      iconStyle={styles.icon}
    />
  </Touch>
);

const styles = StyleSheet.create({
  button: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  icon: { margin: 0 },
});
