import { act, render, screen } from '@testing-library/react-native';
import { DataProvider } from '../../app/server/DataProvider';
import { appStore } from '../../app/store';
import { setI18nConfig } from '../../app/texts/translate';
import { discoverNewDevice } from '../../bluetooth/newDevices';
import { setRoom } from '../../device/changes/room';
import { features } from '../../features';
import { install } from '../../install';
import { CommonViewScanDeviceBluetooth } from './CommonViewScanDeviceBluetooth';

test('labels mesh devices with the id in their advertisement, because iOS hides their address', async () => {
  install(features);
  setI18nConfig('en');
  const known = { id: 1, root_id: 'A1B2C3D4E5F6', name: 'Kitchen smoke' };
  appStore.dispatch(setRoom([{ id: 1, devices: [known] }] as never));
  const devices = ['A1B2C3D4E5F6', '0A0B0C0D0E0F'].flatMap((rootId, index) => {
    const bytes = [...Buffer.from(rootId, 'hex'), 0, 0];
    const found = discoverNewDevice({
      id: `6F1E2D3C-0000-4000-8000-00000000000${index}`,
      advertising: {
        localName: 'svx_SMSV2_@',
        isConnectable: true,
        serviceData: { '1827': { bytes } },
      },
    } as never);
    return found ?? [];
  });
  render(
    <DataProvider>
      <CommonViewScanDeviceBluetooth
        nearby={{ devices, isSearching: false, obstacle: undefined, searchAgain: () => {} }}
      />
    </DataProvider>,
  );
  // Wait for the icon fonts.
  await act(async () => {});
  expect(screen.getByRole('button', { name: /Kitchen smoke$/ })).toBeTruthy();
  expect(screen.getByRole('button', { name: /0D0E0F$/ })).toBeTruthy();
});
