import { View } from 'react-native';
import { useTheme } from '../../app/theme/theme';

/** The line under a row of a form. */
export const TextInputLine = () => (
  <View style={{ width: '100%', height: 1, backgroundColor: useTheme().border }} />
);
