import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { resumeJobs } from '../../app/outbox/outbox';
import { DataProvider } from '../../app/server/DataProvider';
import { translate } from '../../app/texts/translate';
import { accountOf, deviceOf, rowOf, server, startServer } from '../../testServer';
import { endShares } from '../share';
import { DeviceSharedUsersScreen } from './DeviceSharedUsersScreen';

const Stack = createNativeStackNavigator();
let brokenPath: RegExp | undefined;
startServer(({ path, execute }) => {
  if (brokenPath?.test(path)) throw new TypeError('No connection');
  return execute();
});

test('keeping a guest keeps the hours that another phone has just set', async () => {
  const [owner, guest] = [accountOf('Lan Tran'), accountOf('Minh Pham')];
  const row = rowOf('Field gate');
  server.world.shares.push({ row, owner, guest, rights: ['control'] });
  const hours = { time_start: '08:00', time_end: '17:00', user: [String(guest.id)] };
  const limit_use = JSON.stringify([hours]);
  row.more.limit_use = limit_use;
  const device = deviceOf('Field gate');
  brokenPath = /deleteMultiDevice|Device.getInfo/;
  void endShares([{ device, person: guest as never }]);
  await jest.advanceTimersByTimeAsync(1000);
  render(
    <DataProvider>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen
            name="page"
            component={DeviceSharedUsersScreen as never}
            initialParams={{ deviceId: device.id }}
          />
        </Stack.Navigator>
      </NavigationContainer>
    </DataProvider>,
  );
  await act(() => jest.advanceTimersByTimeAsync(3000));
  const names = { name: device.name, user: guest.name };
  fireEvent.press(screen.getByLabelText(translate('share.keep', names)));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  brokenPath = undefined;
  await act(async () => {
    await resumeJobs();
    await jest.advanceTimersByTimeAsync(60_000);
  });
  expect(server.world.shares.some((share) => share.row === row)).toBe(true);
  expect(row.more.limit_use).toBe(limit_use);
});
