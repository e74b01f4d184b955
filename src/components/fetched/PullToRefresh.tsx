import { useTheme } from '../../app/theme/theme';
import { PullToRefresh as PhonePullToRefresh } from '../../platform/pullToRefresh';
import type { PullToRefreshProps } from '../../platform/pullToRefresh/types';

/** The `refreshControl` of a list. The list itself gives it more than what stands here. */
export function PullToRefresh(props: Omit<PullToRefreshProps, 'color' | 'ground'>) {
  const palette = useTheme();
  return <PhonePullToRefresh color={palette.main} ground={palette.item} {...props} />;
}
