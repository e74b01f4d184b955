import { act, renderHook } from '@testing-library/react-native';
import { app } from '../../app/feature';
import { addFlashHost } from '../../app/flash';
import { install } from '../../install';
import { discarded } from '../../platform/pictures/fake';
import { messaging } from '../feature';
import type { ChatMessage } from './messages';
import { forgetUnsent, type Outgoing, type Said, useOutbox, withoutArrived } from './useOutbox';

install([app, { texts: messaging.texts }]);
addFlashHost({ show: () => {} });

const said = (id: string, ...content: string[]): ChatMessage => {
  const images = content[0]?.startsWith('stored') ? content : [];
  return { id, isOwn: true, text: images.length ? '' : (content[0] ?? ''), images, time: '' };
};

/** A service, and the screen on which people write to it. */
function openChat() {
  const broken = new Set<string>();
  let history: ChatMessage[] = [];
  const store = jest.fn(async ([uri]: readonly string[]) => [`stored ${uri}`]);
  const say = jest.fn(async ({ id, text, addresses }: Said) => {
    const content = text || addresses.join();
    if (broken.has(content)) throw new Error('No answer');
    history = [said(`${id} arrived`, content), ...history];
    // The service sends it back to whoever looks.
    screen.rerender(history);
  });
  const load = async () => history;
  const show = (messages: ChatMessage[] | null) =>
    renderHook(
      (shown: ChatMessage[] | null) => useOutbox('shop', { messages: shown, load, store, say }),
      {
        initialProps: messages,
      },
    );
  let screen = show(history);
  return {
    ...{ broken, store, say },
    arrived: () => history.map(({ text, images }) => text || images.join()).reverse(),
    box: () => screen.result.current,
    reopen() {
      screen.unmount();
      screen = show(history);
    },
  };
}

/** Lets everything happen that follows. */
const after = (press: () => void) =>
  act(async () => {
    press();
    await jest.advanceTimersByTimeAsync(300);
  });

beforeEach(() => {
  jest.useFakeTimers();
  forgetUnsent();
  discarded.length = 0;
});

afterEach(() => jest.useRealTimers());

test('what has failed is sent again alone, without storing its picture a second time', async () => {
  const { broken, store, arrived, box } = openChat();
  broken.add('a question');
  await after(() => box().send('a question', ['lamp.jpg']));
  await after(() => box().send('more'));
  expect(arrived()).toEqual(['stored lamp.jpg', 'more']);
  expect(discarded).toEqual(['lamp.jpg']);
  expect(box().outgoing).toMatchObject([{ text: 'a question', hasFailed: true }]);

  broken.clear();
  broken.add('stored fan.jpg');
  await after(() => box().retry(box().outgoing[0] as never));
  await after(() => box().send('', ['fan.jpg']));
  broken.clear();
  await after(() => box().retry(box().outgoing[0] as never));
  expect(arrived()).toEqual(['stored lamp.jpg', 'more', 'a question', 'stored fan.jpg']);
  expect(store).toHaveBeenCalledTimes(2);
  expect(box().outgoing).toEqual([]);
});

test('what has failed is still there when the person comes back, and can be sent then', async () => {
  const { broken, say, arrived, box, reopen } = openChat();
  broken.add('a question');
  await after(() => box().send('a question'));
  reopen();
  expect(box().outgoing).toMatchObject([{ text: 'a question', hasFailed: true }]);
  broken.clear();
  await after(() => box().retry(box().outgoing[0] as never));
  // It may have arrived the first time, which has to be found out first.
  expect(say.mock.calls.map(([{ isRepeated }]) => isRepeated)).toEqual([false, true]);
  expect(arrived()).toEqual(['a question']);
  expect(box().outgoing).toEqual([]);
});

test('messages go one after the other, in the order in which they were written', async () => {
  const { say, box } = openChat();
  const answers: (() => void)[] = [];
  say.mockImplementation(() => new Promise<void>((done) => answers.push(done)));
  await after(() => box().send('first'));
  await after(() => box().send('second'));
  expect(say.mock.calls.map(([{ text }]) => text)).toEqual(['first']);
});

const sent = (id: string, changes: Partial<Outgoing> = {}): Outgoing => ({
  ...{ id, text: 'ok', images: [], hasFailed: true, before: ['old'] },
  ...changes,
});
const old = [said('old', 'hello'), said('older', 'ok')];
test.each<[string, Outgoing[], ChatMessage[], left: string[]]>([
  ['nothing new has come', [sent('a')], old, ['a']],
  ['it arrived though its answer was lost', [sent('a')], [said('new', 'ok'), ...old], []],
  ['somebody else has said the same', [sent('a')], [{ ...said('n', 'ok'), isOwn: false }], ['a']],
  [
    'one of two has come, the one that is on its way',
    [sent('a'), sent('b', { hasFailed: false })],
    [said('new', 'ok'), ...old],
    ['a'],
  ],
  ['both have come', [sent('a'), sent('b')], [said('n2', 'ok'), said('n1', 'ok'), ...old], []],
  ['it waits for its turn', [sent('a', { before: undefined })], [said('new', 'ok')], ['a']],
])('a message that has come back is sent no more: %s', (_, outgoing, messages, left) => {
  expect(withoutArrived(outgoing, messages).map(({ id }) => id)).toEqual(left);
});
