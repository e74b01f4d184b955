import {
  createContext,
  createElement,
  type ReactNode,
  useContext,
  useDeferredValue,
  useSyncExternalStore,
} from 'react';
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

/** What the components below are drawn in. Without it they get the palette of the moment, and don't follow the theme. */
const Shown = createContext<Palette | undefined>(undefined);

/** The palette in which a component is drawn. */
export const useTheme = (): Palette => useContext(Shown) ?? palette();

/** Draws what is in it in the theme that has been chosen. */
export function Themed({ children }: { children: ReactNode }) {
  const chosen = useSyncExternalStore(appStore.subscribe, palette);
  return createElement(Shown, { value: chosen }, children);
}

/** What nobody sees takes up another theme in small pieces, after what is in sight. */
export function ThemedLater({ isCovered, children }: { isCovered: boolean; children: ReactNode }) {
  const chosen = useTheme();
  const taken = useDeferredValue(chosen);
  return createElement(Shown, { value: isCovered ? taken : chosen }, children);
}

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
