import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { app } from '../../app/feature';
import type { DeviceRecord } from '../../app/records';
import { DataProvider } from '../../app/server/DataProvider';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { components } from '../../components/feature';
import { device } from '../../device/feature';
import { install } from '../../install';
import { locks } from '../feature';
import { PassageForm } from './PassageForm';

install([app, components, device, locks]);
const Stack = createNativeStackNavigator();

test.each([
  ['stays on with new hours', true],
  ['stays off if another phone has turned it off while the hours were being edited', false],
])('passage mode %s', async (_, isOn) => {
  jest.useFakeTimers();
  setI18nConfig('en');
  const lock = { id: '1', root_type: 'smartlook', device_role: '1' } as DeviceRecord;
  const known = { isOn: true, isAllDay: true, days: [2], start: 480, end: 600 };
  const onSave = jest.fn(async () => {});
  render(
    <DataProvider>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="form">
            {() => (
              <PassageForm
                lock={lock}
                known={known}
                load={async () => ({ ...known, isOn })}
                onSave={onSave}
              />
            )}
          </Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </DataProvider>,
  );
  fireEvent.press(screen.getByRole('switch', { name: translate('RIVOLock.allTime') }));
  fireEvent.press(screen.getByRole('button', { name: 'Save' }));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(onSave).toHaveBeenCalledWith({ ...known, isAllDay: false, isOn });
});
