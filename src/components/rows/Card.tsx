import { View, type ViewProps } from 'react-native';
import { makeStyles } from '../../app/theme/theme';

export function Card({ style, ...props }: ViewProps) {
  return <View {...props} style={[useStyles().card, style]} />;
}

const useStyles = makeStyles((palette) => ({
  card: {
    alignItems: 'center',
    backgroundColor: palette.item,
    borderWidth: 1,
    borderColor: 'rgba(158, 150, 150, 0.09)',
  },
}));
