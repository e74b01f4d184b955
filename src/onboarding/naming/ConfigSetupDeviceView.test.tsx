import { NavigationContainer, StackActions } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen } from '@testing-library/react-native';
import { navigationRef } from '../../app/navigation/RootNavigator';
import type { DeviceRecord, RoomRecord } from '../../app/records';
import { DataProvider } from '../../app/server/DataProvider';
import { appStore } from '../../app/store';
import { setI18nConfig } from '../../app/texts/translate';
import { setRoom } from '../../device/changes/room';
import { features } from '../../features';
import { setDataHouse } from '../../house/slices/house';
import { install } from '../../install';
import { ConfigSetupDeviceView } from './ConfigSetupDeviceView';

install(features);
setI18nConfig('en');
const Stack = createNativeStackNavigator();

const record = (kind: string, id: string) =>
  ({
    id,
    root_id: `${kind}-${id}`,
    root_type: kind,
    type: 'switch',
    index_in_root: '1',
    name: kind,
    room_id: '1',
    room_name: 'Other devices',
  }) as DeviceRecord;

test.each([
  ['wallsw', 'Attic'],
  ['atmsw2', 'Other devices'],
])(
  'a new %s that was added from the page of a rented room with a meter is suggested for: %s',
  async (kind, room) => {
    const rooms = [
      { id: '1', name: 'Other devices', default_room: 1, devices: [] },
      { id: '2', name: 'Attic', default_room: 0, devices: [record('atmsw2', 'meter')] },
    ] as unknown as RoomRecord[];
    appStore.dispatch(setDataHouse({ id: '1', name: 'Rooms', is_hostel: 1, rooms }));
    appStore.dispatch(setRoom(rooms));
    const data = JSON.stringify([record(kind, 'new')]);
    await render(
      <DataProvider>
        <NavigationContainer ref={navigationRef}>
          <Stack.Navigator>
            <Stack.Screen name="room" initialParams={{ roomId: '2' }}>
              {() => null}
            </Stack.Screen>
            <Stack.Screen name="setup">
              {() => <ConfigSetupDeviceView data={data} onFinish={() => {}} />}
            </Stack.Screen>
          </Stack.Navigator>
        </NavigationContainer>
      </DataProvider>,
    );
    await act(async () => navigationRef.dispatch(StackActions.push('setup')));
    expect(screen.getByLabelText(`Device 1, Room: ${room}`)).toBeTruthy();
  },
);
