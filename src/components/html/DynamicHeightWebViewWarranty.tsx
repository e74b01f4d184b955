import { AutoHeightWebView, SHORT } from './AutoHeightWebView';
import type { DynamicHeightWebViewStoreProps } from './DynamicHeightWebViewStore';

/** points that a text needs, by the number of its characters */
function heightOf(html: string): number {
  const text = html
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
  const height = text.length - 250;
  return text.length < SHORT || height <= 0 ? SHORT : height;
}

/** Warranty terms: plain text, whose height is known before the page is there. */
export const DynamicHeightWebViewWarranty = ({
  description,
  ...props
}: DynamicHeightWebViewStoreProps) => (
  <AutoHeightWebView html={description} height={heightOf(description)} {...props} />
);
