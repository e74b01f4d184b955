import type { ReactNode } from 'react';
import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { createGroupMenuStyle } from '../../components/rows/createGroupMenuStyle';

export const InfoCard = ({ children }: { children: ReactNode }) => (
  <View style={useStyles().card}>{children}</View>
);

const useStyles = makeStyles((palette) => ({
  card: { ...createGroupMenuStyle(palette), marginTop: 0, overflow: 'hidden' },
}));
