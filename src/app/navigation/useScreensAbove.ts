import { useNavigation, useRoute } from '@react-navigation/native';

/**
 * The number of screens to close, starting with this one, to return to an earlier screen; undefined if that screen isn't
 * open.
 */
export function useScreensAbove(
  isIt: (screen: { name: string; params?: object }) => boolean,
): number | undefined {
  const { routes } = useNavigation().getState() ?? { routes: [] };
  const { key } = useRoute();
  const own = routes.findIndex((route) => route.key === key);
  const earlier = routes.slice(0, Math.max(own, 0)).findLastIndex(isIt);
  return earlier < 0 ? undefined : own - earlier;
}
