import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface WebViewProps {
  /** the address of the page */
  address: string;
  /** the page that leads to it; players of videos ask for one, and browsers tell it by themselves */
  referrer?: string;
  /** It shows a video, which may begin by itself and fill the screen. */
  isPlayer?: boolean;
  /** Texts that the page posts to the app. */
  onMessage?: (text: string) => void;
  /** The page has loaded. */
  onLoad?: () => void;
  /** The page could not be loaded. A browser does not tell. */
  onError?: () => void;
  title?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows a page of the web inside a screen. */
export type WebViewComponent = ComponentType<WebViewProps>;
