import type { ComponentType, ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface PullToRefreshProps {
  /** what was asked for is on its way */
  refreshing: boolean;
  onRefresh: () => void;
  /** of the sign that turns, and of what it stands on */
  color: string;
  ground: string;
  /** points from the upper edge at which the sign comes forward */
  offset?: number;
  /** given by the list */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The `refreshControl` of a list: loads anew what it shows when somebody pulls it down. */
export type PullToRefreshComponent = ComponentType<PullToRefreshProps>;
