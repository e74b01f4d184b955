import { act, renderHook } from '@testing-library/react-native';
import { usePagedList } from './usePagedList';

/** Requests that are answered by hand. */
function server() {
  const asked: { page: number; answer: (data: string[]) => void; fail: () => void }[] = [];
  const load = (page: number) =>
    new Promise<{ data: string[] }>((resolve, reject) =>
      asked.push({ page, answer: (data) => resolve({ data }), fail: () => reject(new Error('x')) }),
    );
  return { asked, load };
}

test('pages follow each other; one that has failed is asked for again, the last one ends the list', async () => {
  const { asked, load } = server();
  const { result } = renderHook(() => usePagedList<string>());
  const step = async (run: () => unknown) => act(async () => void run());
  await step(() => result.current.start(load));
  expect(result.current.of).toMatchObject({ data: null, isLoading: true });
  await step(() => asked[0]?.answer(['a']));
  await step(() => result.current.more());
  await step(() => result.current.more());
  await step(() => asked[1]?.fail());
  await step(() => result.current.more());
  await step(() => asked[2]?.answer(['b']));
  await step(() => result.current.more());
  await step(() => asked[3]?.answer([]));
  await step(() => result.current.more());
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 2, 3]);
  expect(result.current).toMatchObject({ items: ['a', 'b'], isReadingOn: false });
});

test('an answer to an older question is dropped', async () => {
  const [old, recent] = [server(), server()];
  const { result } = renderHook(() => usePagedList<string>());
  await act(async () => void result.current.start(old.load));
  await act(async () => void result.current.start(recent.load));
  await act(async () => recent.asked[0]?.answer(['new']));
  await act(async () => old.asked[0]?.answer(['old']));
  expect(result.current.items).toEqual(['new']);
});

test('a list that could not be read anew stays, and goes on where it was', async () => {
  const { asked, load } = server();
  const { result } = renderHook(() => usePagedList<string>());
  const step = async (run: () => unknown) => act(async () => void run());
  await step(() => result.current.start(load));
  await step(() => asked[0]?.answer(['a']));
  await step(() => result.current.again());
  await step(() => asked[1]?.fail());
  await step(() => result.current.more());
  await step(() => asked[2]?.answer(['b']));
  expect(asked.map(({ page }) => page)).toEqual([1, 1, 2]);
  expect(result.current.items).toEqual(['a', 'b']);
});

test('"nothing" is known only once the server has said so', async () => {
  const { asked, load } = server();
  const { result } = renderHook(() => usePagedList<string>());
  const step = async (run: () => unknown) => act(async () => void run());
  await step(() => result.current.start(load));
  await step(() => asked[0]?.fail());
  expect(result.current.of).toMatchObject({ data: null, isLoading: false });
  expect(result.current.of.failure).toContain('x');
  await step(() => result.current.of.reload());
  await step(() => asked[1]?.answer([]));
  expect(result.current.of).toMatchObject({ data: [], failure: null });
});
