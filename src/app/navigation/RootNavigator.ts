import {
  CommonActions,
  createNavigationContainerRef,
  type NavigationContainerRefWithCurrent,
  StackActions,
} from '@react-navigation/native';
import { KEY_NAME_HOME_TAB } from '../constants/routes';
import type { Route, Values } from './routes';

type Container = NavigationContainerRefWithCurrent<ReactNavigation.RootParamList>;

/** Set by the root stack when it mounts. */
export const navigationRef: Container = createNavigationContainerRef();

const act = (action: Parameters<Container['dispatch']>[0]) => {
  if (navigationRef.isReady()) navigationRef.dispatch(action);
};

/** Navigation from code outside screens. Does nothing while no screen is there yet. */
export const RootNavigator = {
  navigate: <Name extends Route>(route: Name, ...[params]: Values<Name>) =>
    act(CommonActions.navigate(route, params)),
  /** Back to this screen if it is below, else on to it. */
  navigateOrPop: <Name extends Route>(route: Name, ...[params]: Values<Name>) =>
    act(CommonActions.navigate(route, params, { pop: true })),
  goBack: () => {
    if (navigationRef.isReady() && navigationRef.canGoBack()) navigationRef.goBack();
  },
  navRef: () => (navigationRef.isReady() ? navigationRef : null),
  replace: <Name extends Route>(route: Name, ...[params]: Values<Name>) =>
    act(StackActions.replace(route, params)),
  pop: (count = 1) => act(StackActions.pop(count)),
  popToTop: () => act(StackActions.popToTop()),
  popToHome: () => act(StackActions.popTo(KEY_NAME_HOME_TAB, {}, { merge: true })),
  reset: (routes: { name: Route; params?: object }[] = [], index = 0) =>
    act(CommonActions.reset({ routes, index })),
  push: <Name extends Route>(route: Name, ...[params]: Values<Name>) =>
    act(StackActions.push(route, params)),
};
