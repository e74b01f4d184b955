import { translate } from '../../app/texts/translate';
import { useTheme } from '../../app/theme/theme';
import { PullToRefresh as PhonePullToRefresh } from '../../platform/pullToRefresh';
import type { PullToRefreshProps } from '../../platform/pullToRefresh/types';

/** `refreshControl` of a list, in the theme's colours. Passes on all props, because lists add their own. */
export function PullToRefresh(props: Omit<PullToRefreshProps, 'color' | 'ground' | 'label'>) {
  const palette = useTheme();
  return (
    <PhonePullToRefresh
      label={translate('loading')}
      color={palette.main}
      ground={palette.item}
      {...props}
    />
  );
}
