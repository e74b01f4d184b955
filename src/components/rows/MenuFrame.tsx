import type { ReactNode } from 'react';
import { ImageBackground, ScrollView, StyleSheet } from 'react-native';
import { useAppSelector } from '../../app/store';
import { getBackground } from '../../app/theme/background';
import { ScreenEnd } from '../pages/WindowRoom';

interface MenuFrameProps {
  /** stays in place above the scrolling rows */
  header?: ReactNode;
  /** points kept free above and below the rows */
  top?: number;
  bottom?: number;
  children: ReactNode;
}

/** The ground on which the cards of a menu lie. */
export function MenuFrame({ header, top, bottom, children }: MenuFrameProps) {
  const themeName = useAppSelector((state) => state.theme.name);
  return (
    <ImageBackground
      source={getBackground(themeName)}
      style={styles.screen}
      imageStyle={styles.picture}
    >
      {header}
      {/* Without a header it is a tab, which ends above the tab bar. */}
      <ScreenEnd isFull={!header}>
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={{ paddingTop: top, paddingBottom: bottom }}
        >
          {children}
        </ScrollView>
      </ScreenEnd>
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  picture: { width: '100%', height: '100%' },
});
