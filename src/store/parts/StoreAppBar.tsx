import type { ReactNode } from 'react';
import { View } from 'react-native';
import { makeStyles } from '../../app/theme/theme';
import { AppBar } from '../../components/pages/AppBar';
import { ScreenEnd } from '../../components/pages/WindowRoom';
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

interface StoreFrameProps extends StoreAppBarProps {
  /** A bar with a colour of its own reaches the end of the window. */
  hasFoot?: boolean;
  children: ReactNode;
}

/** An inner screen of the store. */
export function StoreFrame({ hasFoot, children, ...bar }: StoreFrameProps) {
  const styles = useStyles();
  return (
    <View style={styles.screen}>
      <View style={styles.bar}>
        <StoreAppBar {...bar} />
      </View>
      <ScreenEnd isFull={hasFoot}>{children}</ScreenEnd>
    </View>
  );
}

const useStyles = makeStyles(({ store }) => ({
  screen: { flex: 1, backgroundColor: store.backgroundColor },
  bar: { backgroundColor: store.bgDetailProduct },
}));
