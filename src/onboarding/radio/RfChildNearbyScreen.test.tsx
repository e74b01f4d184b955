import { render, screen } from '@testing-library/react-native';
import { DataProvider } from '../../app/server/DataProvider';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { setRoom } from '../../device/changes/room';
import { features } from '../../features';
import { install } from '../../install';
import { RfChildNearbyScreen } from './RfChildNearbyScreen';

install(features);

const hub = { id: '1', root_id: 'hsrf-1', root_type: 'hsrf', type: 'hsrf' } as never;

test.each([
  ['a house without a hub can’t detect devices', [], 'RFcenter.noDeviceRF'],
  ['the hub of the house detects devices', [hub], 'noChildDeviceDetected'],
] as const)('%s', (_, devices, text) => {
  appStore.dispatch(setRoom([{ id: '1', name: 'Hall', devices: [...devices] }]));
  render(<RfChildNearbyScreen route={{}} />, { wrapper: DataProvider });
  expect(screen.getByText(translate(text))).toBeTruthy();
});
