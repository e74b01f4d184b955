import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { userReducer } from '../../account/slices/user';
import { app } from '../../app/feature';
import { addFlashHost, type Flash } from '../../app/messages/flash';
import { DataProvider } from '../../app/server/DataProvider';
import { noReply } from '../../app/server/httpClient';
import { RequestClient } from '../../app/server/RequestClient';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { device } from '../../device/feature';
import { install } from '../../install';
import { locks } from '../feature';
import { installLock, now, openCloud } from '../ttlock/testCloud';
import { RequestUnlockRemoteSlockScreen } from './RequestUnlockRemoteSlockScreen';

install([app, device, locks, { slices: { user: userReducer } }]);
setI18nConfig('en');
const Stack = createNativeStackNavigator();

test('“Keep locked” withdraws the offer to try again to unlock the door', async () => {
  openCloud();
  await installLock();
  let shown: Flash | undefined;
  addFlashHost({
    show: (flash) => {
      shown = flash;
    },
    close: (isOutdated) => {
      if (shown && isOutdated(shown)) shown = undefined;
    },
  });
  render(
    <DataProvider>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen
            name="screen"
            component={RequestUnlockRemoteSlockScreen as never}
            initialParams={{ deviceId: now().id } as never}
          />
        </Stack.Navigator>
      </NavigationContainer>
    </DataProvider>,
  );
  await act(() => jest.advanceTimersByTimeAsync(1000));
  jest.mocked(RequestClient.post).mockRejectedValueOnce(noReply());
  fireEvent.press(screen.getByLabelText(translate('slock.unlockIt')));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(shown?.step).toBeTruthy();
  fireEvent.press(screen.getByLabelText(translate('slock.keepLocked')));
  await act(() => jest.advanceTimersByTimeAsync(1000));
  expect(shown).toBeUndefined();
});
