import { RefreshControl } from 'react-native';
import type { PullToRefreshComponent, PullToRefreshProps } from './types';

export const PullToRefresh = (({ color, ground, offset, label, ...props }: PullToRefreshProps) => (
  <RefreshControl
    aria-label={label}
    colors={[color]}
    tintColor={color}
    progressBackgroundColor={ground}
    progressViewOffset={offset}
    {...props}
  />
)) satisfies PullToRefreshComponent;
