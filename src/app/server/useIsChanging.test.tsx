import { QueryClientProvider, queryOptions, useQuery } from '@tanstack/react-query';
import { render, waitFor } from '@testing-library/react-native';
import { install } from '../../install';
import { app } from '../feature';
import { sleep } from '../helpers/async';
import { change, inQuery, inTurn, useIsChanging } from './change';
import { queryClient } from './queryClient';
import { ApiUrlTable } from './urls';

install([app]);

const timers = queryOptions({
  queryKey: ['timers'],
  queryFn: async () => 'on',
  staleTime: Number.POSITIVE_INFINITY,
});

/** What each row has shown */
const shown: Record<string, unknown[]> = { 'timer 1': [], 'timer 2': [] };

function Row({ id, value }: { id: string; value?: string }) {
  shown[id]?.push(useIsChanging(id) ? 'spinner' : value);
  return null;
}
function Page() {
  const { data } = useQuery(timers);
  return Object.keys(shown).map((id) => <Row key={id} id={id} value={data} />);
}

test('a page that opens while a change waits and is sent doesn’t show the old value', async () => {
  queryClient.setQueryData(timers.queryKey, 'off');
  void inTurn('timers', () => sleep(100));
  const changing = inTurn(['timers', 'timer 1'], () =>
    change({
      url: ApiUrlTable.urlActiveAlarm(),
      fields: { alarm_id: 1 },
      affects: [inQuery(timers, () => 'on')],
      async send() {
        await sleep(100);
        return { status: true, data: undefined as never };
      },
    }),
  );
  render(
    <QueryClientProvider client={queryClient}>
      <Page />
    </QueryClientProvider>,
  );
  await waitFor(() => expect(shown['timer 1']?.at(-1)).toBe('on'));
  await changing;
  expect(Object.values(shown).map((values) => [...new Set(values)])).toEqual([
    ['spinner', 'on'],
    ['off', 'on'],
  ]);
});
