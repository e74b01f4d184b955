import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native';
import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';

export const LoadingView = (props: ActivityIndicatorProps) => (
  <ActivityIndicator
    size="large"
    color={useTheme().main}
    aria-label={translate('loading')}
    {...props}
  />
);
