import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { temporary } from '../../app/messages/errors';
import { DataProvider } from '../../app/server/DataProvider';
import { queryClient } from '../../app/server/queryClient';
import { RequestClient } from '../../app/server/RequestClient';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { features } from '../../features';
import { install } from '../../install';
import { onWifi, startHouse } from '../testHouse';
import { collectionsQuery } from './editing';
import { LinkSwitchOfflineZelScreen } from './LinkSwitchOfflineZelScreen';
import { toValue } from './links';

install(features);

const Stack = createNativeStackNavigator();
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test('a removed scene can still be saved after the stored ones could not be loaded again', async () => {
  setI18nConfig('en');
  const button = onWifi('zelr6');
  startHouse([button]);
  const actions = [{ action: 3, name: 'Evening' }];
  const stored = { id: 1, device_id: button.id, button: toValue(1, 0), actions };
  const load = jest.spyOn(RequestClient, 'get').mockResolvedValue({ data: [stored] } as never);
  render(
    <DataProvider>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen
            name="key"
            component={LinkSwitchOfflineZelScreen as never}
            initialParams={{ deviceId: button.id, index: 1 }}
          />
        </Stack.Navigator>
      </NavigationContainer>
    </DataProvider>,
  );
  await pass(1000);
  fireEvent.press(screen.getByRole('button', { name: /Evening/ }));
  await pass(100);
  load.mockRejectedValue(temporary('error_load_data'));
  await act(() => queryClient.refetchQueries({ queryKey: collectionsQuery().queryKey }));
  await pass(100);
  expect(screen.getByText(translate('links.noScenes'))).toBeTruthy();
  expect(screen.getByRole('button', { name: translate('save') })).toBeEnabled();
});
