import { useSyncExternalStore } from 'react';
import { Appearance, StyleSheet } from 'react-native';
import { keep, RESET_USER, slice } from '../slice';
import { appStore } from '../store';
import {
  DARK_THEME_NAME,
  getTheme,
  LIGHT_THEME_NAME,
  type Palette,
  type ThemeName,
} from './palette';

interface ThemeState {
  name: ThemeName;
  /** the theme follows the phone's light or dark appearance */
  isByModeSystem: boolean;
}

declare module '../store' {
  interface RootState {
    theme: ThemeState;
  }
}

export const themeReducer = slice<ThemeState>(
  // Until the person's own choice has been read.
  {
    name: Appearance.getColorScheme() === 'dark' ? DARK_THEME_NAME : LIGHT_THEME_NAME,
    isByModeSystem: false,
  },
  {
    [RESET_USER]: keep,
    SET_THEME: (state, { name }: { name: ThemeName }) => ({ ...state, name }),
    SET_IS_BY_MODE_SYSTEM: (state, { isByModeSystem }: { isByModeSystem: boolean }) => ({
      ...state,
      isByModeSystem,
    }),
  },
);

export const setTheme = (name: ThemeName) => ({ type: 'SET_THEME', name });
export const setIsByModeSystem = (isByModeSystem: boolean) => ({
  type: 'SET_IS_BY_MODE_SYSTEM',
  isByModeSystem,
});

const palette = () => getTheme(appStore.getState().theme.name);
const followers = new Set<() => void>();
let told: Palette | undefined;

/** Every text and icon follows the theme: they are asked when it changes, not at each change of the store. */
function follow(follower: () => void) {
  if (!told) {
    told = palette();
    appStore.subscribe(() => {
      if (palette() === told) return;
      told = palette();
      for (const tell of [...followers]) tell();
    });
  }
  followers.add(follower);
  return () => void followers.delete(follower);
}

/** The palette of the current theme. */
export const useTheme = (): Palette => useSyncExternalStore(follow, palette);

/**
 * A hook that gives a component's styles in the current theme; they are built once a palette:
 * `const useStyles = makeStyles((palette) => ({ card: { backgroundColor: palette.item } }))`
 */
export function makeStyles<T extends StyleSheet.NamedStyles<T>>(
  // biome-ignore lint/suspicious/noExplicitAny: as in StyleSheet.create, it gives the literals their types
  build: (palette: Palette) => T & StyleSheet.NamedStyles<any>,
): () => T {
  const built = new Map<Palette, T>();
  return () => {
    const palette = useTheme();
    let styles = built.get(palette);
    if (!styles) {
      styles = StyleSheet.create(build(palette)) as T;
      built.set(palette, styles);
    }
    return styles;
  };
}
