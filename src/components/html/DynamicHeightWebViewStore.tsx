import type { StyleProp, ViewStyle } from 'react-native';
import { phoneInfo } from '../../platform/phoneInfo';
import { AutoHeightWebView } from './AutoHeightWebView';
import { splitHtmlByHeightRN } from './splitHtml';

export interface DynamicHeightWebViewStoreProps {
  /** the fragment, as it came from the server */
  description: string;
  showMore?: boolean;
  onLong?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Up to Android 10 a view that is higher than the graphics memory allows stays empty. */
const ANDROID_10 = 29;

/** A long description: one view, or on old phones several, one below the other. */
export function DynamicHeightWebViewStore({
  description,
  ...props
}: DynamicHeightWebViewStoreProps) {
  const { os, apiLevel } = phoneInfo;
  if (os !== 'android' || apiLevel > ANDROID_10)
    return <AutoHeightWebView html={description} margin={0} {...props} />;
  return splitHtmlByHeightRN(description).map((piece, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces never change places
    <AutoHeightWebView key={index} html={piece.html} margin={0} {...props} />
  ));
}
