import { act, renderHook } from '@testing-library/react-native';
import { app } from '../../app/feature';
import { addFlashHost } from '../../app/flash';
import { install } from '../../install';
import { discarded } from '../../platform/pictures/fake';
import { messaging } from '../feature';
import { useOutbox } from './useOutbox';

install([app, { texts: messaging.texts }]);
addFlashHost({ show: () => {} });

test('what has failed is sent again alone, without storing its picture a second time', async () => {
  const broken = new Set(['a question']);
  const arrived: string[] = [];
  const store = jest.fn(async ([uri]: readonly string[]) => [`stored ${uri}`]);
  const say = jest.fn(async (text: string, addresses: readonly string[]) => {
    const content = text || addresses.join();
    if (broken.has(content)) throw new Error('No answer');
    arrived.push(content);
  });
  const { result } = renderHook(() => useOutbox({ store, say }));
  await act(async () => result.current.send('a question', ['lamp.jpg']));
  await act(async () => result.current.send('more'));
  expect(arrived).toEqual(['stored lamp.jpg', 'more']);
  expect(discarded).toEqual(['lamp.jpg']);
  expect(result.current.outgoing).toMatchObject([{ text: 'a question', hasFailed: true }]);

  broken.clear();
  broken.add('stored fan.jpg');
  await act(async () => result.current.retry(result.current.outgoing[0] as never));
  await act(async () => result.current.send('', ['fan.jpg']));
  broken.clear();
  await act(async () => result.current.retry(result.current.outgoing[0] as never));
  expect(arrived).toEqual(['stored lamp.jpg', 'more', 'a question', 'stored fan.jpg']);
  expect(store).toHaveBeenCalledTimes(2);
  expect(result.current.outgoing).toEqual([]);
});

test('messages go one after the other, in the order in which they were written', async () => {
  const answers: (() => void)[] = [];
  const say = jest.fn(() => new Promise<void>((done) => answers.push(done)));
  const { result } = renderHook(() => useOutbox({ store: async () => [], say }));
  await act(async () => result.current.send('first'));
  await act(async () => result.current.send('second'));
  expect(say.mock.calls).toEqual([['first', []]]);
  await act(async () => answers[0]?.());
  expect(say.mock.calls.at(-1)).toEqual(['second', []]);
});
