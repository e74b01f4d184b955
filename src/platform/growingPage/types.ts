import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface GrowingPageProps {
  /**
   * A whole page of HTML. It must forbid its own scripts with a content policy: a phone runs the one that
   * measures the page, a browser none at all.
   */
  html?: string;
  /** the address of a page of the web, in place of HTML */
  address?: string;
  /** The height of the content, each time it has changed. */
  onHeight: (height: number) => void;
  /** A link was pressed. True lets the page itself follow it; from HTML none is followed. */
  onLink: (address: string) => boolean;
  title?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows a page that does not scroll by itself: the screen around it gives it the height of its content. */
export type GrowingPageComponent = ComponentType<GrowingPageProps>;
