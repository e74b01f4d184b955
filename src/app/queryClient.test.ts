import { QueryObserver } from '@tanstack/react-query';
import { temporary } from './errors';
import { queryClient } from './queryClient';
import { noReply } from './server/httpClient';

test.each([
  ['an outage of the server, open pages load by themselves', noReply(), 3],
  ['a device did not reply, the user decides', temporary('deviceNotResponding'), 1],
])('after %s', async (_, failure, requests) => {
  jest.useFakeTimers();
  const load = jest.fn().mockRejectedValue(failure);
  const page = new QueryObserver(queryClient, { queryKey: ['page'], queryFn: load });
  const close = page.subscribe(() => {});
  await jest.advanceTimersByTimeAsync(20_000);
  load.mockResolvedValue('content');
  await jest.advanceTimersByTimeAsync(60_000);
  expect(load).toHaveBeenCalledTimes(requests);
  close();
  queryClient.clear();
});
