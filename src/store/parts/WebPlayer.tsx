import type { ComponentProps } from 'react';
import { translate } from '../../app/texts/translate';
import { WebView } from '../../platform/webView';

/** A page of the web that plays a video: it may begin by itself, and fill the screen. */
export const WebPlayer = (props: Omit<ComponentProps<typeof WebView>, 'isPlayer' | 'title'>) => (
  <WebView {...props} isPlayer title={translate('store.playVideo')} />
);
