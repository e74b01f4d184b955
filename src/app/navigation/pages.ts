import { useSyncExternalStore } from 'react';
import type { Id } from '../records';
import { navigationRef, RootNavigator } from './RootNavigator';

export const subscribeToNavigation = (onChange: () => void) =>
  navigationRef.addListener('state', onChange);

export const openRoutes = () => RootNavigator.navRef()?.getRootState()?.routes ?? [];

/** The open page and, on the home page, the tab. */
export function currentPage(): string | undefined {
  const { routes = [], index = 0 } = RootNavigator.navRef()?.getRootState() ?? {};
  const page = routes[index];
  return page && `${page.key} ${page.state?.index ?? 0}`;
}

/** The id of the device to which the current page belongs, e.g. as its settings */
export const deviceOfPage = () =>
  (RootNavigator.navRef()?.getCurrentRoute()?.params as { deviceId?: Id } | undefined)?.deviceId;

/** Whether a page is still open, but another one covers it. */
const isCovered = (page: string | undefined) =>
  page !== currentPage() && openRoutes().some(({ key }) => page?.startsWith(`${key} `));

/**
 * Returns a function that tells whether a page is covered, for dialogs above all pages: they belong to the page on which
 * they were opened.
 */
export function usePageCover() {
  useSyncExternalStore(subscribeToNavigation, currentPage);
  return isCovered;
}
