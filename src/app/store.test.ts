import { features } from '../features';
import { install } from '../install';
import { appStore, inOneGo, whileHearing } from './store';

beforeAll(() => install(features));

test('an action that no slice knows changes nothing', () => {
  const before = appStore.getState();
  appStore.dispatch({ type: 'NOBODY_KNOWS_THIS' });
  expect(appStore.getState()).toBe(before);
});

test('a function is run at once and its result is given back', () => {
  expect(appStore.dispatch((_, getState) => getState().house.allHouse)).toBeNull();
});

test('what many say at once is drawn once a frame, and a tap at once', async () => {
  const drawn: unknown[] = [];
  const stop = appStore.subscribe(() => drawn.push(appStore.getState().room.isFetch));
  const say = (type: string) => whileHearing(() => void appStore.dispatch({ type }));
  await new Promise((later) => setTimeout(later, 20));
  for (let word = 0; word < 10; word++) {
    say('IS_FETCHING');
    say('FETCH_DONE');
  }
  say('IS_FETCHING');
  expect(drawn).toEqual([true]);
  expect(appStore.getState().room.isFetch).toBe(true);
  await new Promise((later) => setTimeout(later, 30));
  expect(drawn).toEqual([true, true]);
  appStore.dispatch({ type: 'FETCH_DONE' });
  expect(drawn).toEqual([true, true, false]);
  stop();
});

test('what changes in one go is drawn once, after it', async () => {
  const drawn: unknown[] = [];
  const stop = appStore.subscribe(() => drawn.push(appStore.getState().room.isFetch));
  inOneGo(() => {
    for (const type of ['IS_FETCHING', 'FETCH_DONE', 'IS_FETCHING']) appStore.dispatch({ type });
  });
  expect([drawn, appStore.getState().room.isFetch]).toEqual([[], true]);
  await new Promise((later) => setTimeout(later, 5));
  expect(drawn).toEqual([true]);
  stop();
});
