import type { WebViewComponent } from './types';

/** Tests see no pages. */
export const WebView: WebViewComponent = () => null;
