import type { SvgDrawing } from '../../app/drawing';
import { FlagGlobal } from '../../app/flags';
import { isIpadOrTablet } from '../../app/helpers/phone';
import type { HomeBackground } from '../../app/slices/background';
import { appStore, useAppSelector } from '../../app/store';
import { HEIGHT_SCREEN } from '../../app/theme/metrics';
import { getTheme, isDarkMode } from '../../app/theme/palette';
import { space, TOUCH } from '../../app/theme/tokens';
import { useIsConnected } from '../../app/useIsConnected';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { scaled } from '../../components/scale';

/** points */
export const IMAGE_HEADER_HEIGHT = HEIGHT_SCREEN / 3.5;

/** points */
export const CARDS_HEIGHT = isIpadOrTablet() ? scaled(40) : 72;

/** points of the picture below the phone's status bar: the house's name, and the cards that lie on it */
export const HOME_PICTURE_HEIGHT = TOUCH + CARDS_HEIGHT + 4 * space.s;

/** The weeks around the Lunar New Year. */
export const isTET = (today = new Date()) => today.getMonth() < 3;

/** A picture of the app, or the address of one. */
export type HeaderPicture = SvgDrawing | { uri: string };

interface HeaderLook {
  backgroundHeader: HeaderPicture;
  /** of all that is written on the picture */
  textColor: string;
}

/** A choice that keeps the built-in picture has no address, or this one. */
const BUILT_IN = 'default';

const pictureOf = ({ uri, darkUri, lightUri }: HomeBackground, isDark: boolean) =>
  darkUri && lightUri ? { uri: isDark ? darkUri : lightUri } : { uri: uri as string };

function textColorOf(background: HomeBackground, isDark: boolean): string | undefined {
  const { textColor, isManualTextColor, darkUri, lightUri } = background;
  const isOneForBoth = !darkUri || !lightUri || (isManualTextColor && textColor);
  if (isOneForBoth) return textColor;
  return isDark ? background.text_color_dark : background.text_color_light;
}

/** The picture behind the head of the home screen and the colour of the texts on it, as they are now. */
export function getTextColorAndBgHeader(): HeaderLook {
  const { background, theme } = appStore.getState();
  const { white } = getTheme(theme.name);
  const { backgroundDefaultHeader } = ImageRegistry;
  if (typeof background === 'string')
    return { backgroundHeader: backgroundDefaultHeader, textColor: white };
  const isDark = isDarkMode(theme.name);
  const isOffline = FlagGlobal.netInfo?.isConnected === false;
  const isBuiltIn = !background.uri || background.uri === BUILT_IN;
  // At the end of an event the built-in picture comes with a colour that nobody has chosen.
  const isChosen = !isBuiltIn || background.isManualTextColor;
  return {
    backgroundHeader: isBuiltIn ? backgroundDefaultHeader : pictureOf(background, isDark),
    textColor: (!isOffline && isChosen && textColorOf(background, isDark)) || white,
  };
}

/** The same for a component: it is drawn anew when any of it changes. */
export function useHeaderLook(): HeaderLook {
  useAppSelector(({ background }) => background);
  useAppSelector(({ theme }) => theme.name);
  useIsConnected();
  return getTextColorAndBgHeader();
}
