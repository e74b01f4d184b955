import type { ActivityIndicatorProps } from 'react-native';
import { LoadingView } from './LoadingView';

export const LoadingViewSmall = (props: ActivityIndicatorProps) => (
  <LoadingView size="small" {...props} />
);
