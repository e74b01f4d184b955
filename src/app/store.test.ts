import { features } from '../features';
import { install } from '../install';
import { appStore } from './store';

beforeAll(() => install(features));

test('an action that no slice knows changes nothing', () => {
  const before = appStore.getState();
  appStore.dispatch({ type: 'NOBODY_KNOWS_THIS' });
  expect(appStore.getState()).toBe(before);
});

test('a function is run at once and its result is given back', () => {
  expect(appStore.dispatch((_, getState) => getState().house.allHouse)).toBeNull();
});
