import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { addFlashHost } from '../../app/messages/flash';
import { DataProvider } from '../../app/server/DataProvider';
import { translate } from '../../app/texts/translate';
import { accountOf, deviceOf, rowOf, server, startServer } from '../../testServer';
import { shareDevices } from '../share';
import { AddUserToTimeLimitScreen } from './AddUserToTimeLimitScreen';

const Stack = createNativeStackNavigator();
let isDown = false;
startServer(({ path, execute }) => {
  if (isDown && path === 'Device/deleteTimeLimit') throw new TypeError('No connection');
  return execute();
});

test('hours can’t be added while others wait for the server, which would replace them', async () => {
  const [day, evening] = [
    { time_start: '08:00', time_end: '17:00' },
    { time_start: '20:00', time_end: '21:00' },
  ];
  const [owner, guest] = [accountOf('Lan Tran'), accountOf('Minh Pham')];
  const row = rowOf('Field gate');
  server.world.shares.push({ row, owner, guest, rights: ['control'] });
  row.more.limit_use = JSON.stringify([
    { ...day, user: [String(guest.id)] },
    { ...evening, user: [] },
  ]);
  const warnings: string[] = [];
  addFlashHost({ show: ({ description }) => void warnings.push(description), close: () => {} });
  isDown = true;
  const to = { field: { phone: guest.phone } };
  void shareDevices([deviceOf('Field gate')], to, { permission: ['control'] }, []);
  await jest.advanceTimersByTimeAsync(1000);
  const initialParams = { deviceId: deviceOf('Field gate').id, ...evening };
  render(
    <DataProvider>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen
            name="page"
            component={AddUserToTimeLimitScreen as never}
            initialParams={initialParams}
          />
        </Stack.Navigator>
      </NavigationContainer>
    </DataProvider>,
  );
  await act(() => jest.advanceTimersByTimeAsync(1000));
  fireEvent.press(screen.getByText('Minh Pham'));
  expect(warnings).toEqual([translate('share.waiting')]);
});
