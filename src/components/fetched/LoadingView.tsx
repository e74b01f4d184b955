import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native';
import { useTheme } from '../../app/theme/theme';

export const LoadingView = (props: ActivityIndicatorProps) => (
  <ActivityIndicator size="large" color={useTheme().main} {...props} />
);
