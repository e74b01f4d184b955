import type { ReactNode } from 'react';
import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { AppBar } from '../../components/AppBar';
import { CartIconView } from './CartIconView';

interface StoreAppBarProps {
  title: string;
  /** what the back button does; without it one screen back */
  onBackPress?: () => void;
  showCart?: boolean;
}

/** The header of the store's inner screens. */
export const StoreAppBar = ({ title, onBackPress, showCart }: StoreAppBarProps) => (
  <AppBar
    title={title}
    onBackPress
    onBack={onBackPress}
    right={showCart ? <CartIconView /> : undefined}
  />
);

/** An inner screen of the store. */
export function StoreFrame({ children, ...bar }: StoreAppBarProps & { children: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.screen}>
      <View style={styles.bar}>
        <StoreAppBar {...bar} />
      </View>
      {children}
    </View>
  );
}

const useStyles = makeStyles(({ store }) => ({
  screen: { flex: 1, backgroundColor: store.backgroundColor },
  bar: { backgroundColor: store.bgDetailProduct },
}));
