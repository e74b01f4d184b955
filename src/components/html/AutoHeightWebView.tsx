import { useMemo, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { openAddress } from '../../app/openAddress';
import { useTheme } from '../../app/theme/theme';
import { GrowingPage } from '../../platform/growingPage';
import { wrapped } from './pages';

interface AutoHeightWebViewProps {
  /** a fragment or a whole page; none of its scripts runs */
  html?: string;
  /** the address of a page of the maker, in place of HTML */
  address?: string;
  /** false keeps it short until the person wants to read on */
  showMore?: boolean;
  /** There is more than shows while it is kept short. */
  onLong?: () => void;
  /** points below the content */
  margin?: number;
  /** points, in place of the measured height */
  height?: number;
  /** what a screen reader calls it */
  title?: string;
  style?: StyleProp<ViewStyle>;
}

/** points, while it is short and while its content is not measured yet */
export const SHORT = 150;

const hostOf = (address: string) => /^https?:\/\/([^/?#]+)/i.exec(address)?.[1]?.toLowerCase();

/** What the server or a user wrote, as high as its content, so that the screen around it scrolls as one. */
export function AutoHeightWebView(props: AutoHeightWebViewProps) {
  const { html, address, showMore = true, onLong, margin = 20, title, style } = props;
  const [measured, setMeasured] = useState(0);
  const palette = useTheme();
  const page = useMemo(
    () => (html === undefined ? undefined : wrapped(html, palette)),
    [html, palette],
  );

  /** A page of the web may lead to others of its own; all else opens outside. */
  const follow = (link: string) => {
    if (html === undefined && hostOf(link) && hostOf(link) === hostOf(address ?? '')) return true;
    if (/^(https?|mailto|tel):/i.test(link)) openAddress(link);
    return false;
  };
  const full = props.height ?? (measured ? measured + margin : SHORT);
  return (
    <GrowingPage
      html={page}
      address={address}
      title={title}
      onLink={follow}
      onHeight={(next) => {
        // Small changes come from rounding; following them would make the page tremble.
        if (next > 0) setMeasured((last) => (Math.abs(next - last) > 2 ? next : last));
        if (next > SHORT) onLong?.();
      }}
      style={[style, { height: showMore ? full : Math.min(full, SHORT) }]}
    />
  );
}
export default AutoHeightWebView;
