import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface WebViewProps {
  /** the address of the page */
  address: string;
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
