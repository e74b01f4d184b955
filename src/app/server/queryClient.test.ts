import { QueryObserver } from '@tanstack/react-query';
import { temporary } from '../messages/errors';
import { noReply } from './httpClient';
import { queryClient } from './queryClient';

/** Opens a page whose data can't be loaded at first. */
async function openPage(failure: unknown) {
  const load = jest.fn().mockRejectedValue(failure);
  const page = new QueryObserver(queryClient, { queryKey: [String(failure)], queryFn: load });
  const seen: unknown[] = [];
  const close = page.subscribe(({ data, error }) => seen.push(data ?? error));
  await jest.advanceTimersByTimeAsync(40_000);
  return { load, seen, close };
}

beforeEach(() => void jest.useFakeTimers());

test('an open page keeps showing the reason during a server outage, and then loads automatically', async () => {
  const failure = noReply();
  const { load, seen, close } = await openPage(failure);
  expect(load).toHaveBeenCalledTimes(3);
  expect(seen.at(-1)).toBe(failure);
  expect(seen.filter((shown) => shown === null)).toHaveLength(1);
  load.mockResolvedValue('content');
  await jest.advanceTimersByTimeAsync(15_000);
  expect(seen.at(-1)).toBe('content');
  close();
});

test.each([
  ['a device did not reply', temporary('deviceNotResponding'), false],
  ['the user has closed the page', noReply(), true],
])('requests are not repeated if %s', async (_, failure, isClosed) => {
  const { load, close } = await openPage(failure);
  if (isClosed) close();
  load.mockClear();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(load).not.toHaveBeenCalled();
  close();
});

test("data are loaded again although the phone's clock has been set back", async () => {
  const load = jest.fn().mockResolvedValue('old');
  const query = { queryKey: ['clock'], queryFn: load };
  await queryClient.fetchQuery(query);
  jest.setSystemTime(Date.now() - 3_600_000);
  load.mockResolvedValue('new');
  expect(await queryClient.fetchQuery(query)).toBe('new');
});
