import type { WebViewComponent } from './types';

export const WebView: WebViewComponent = () => null;
