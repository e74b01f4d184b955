import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { app } from '../../app/feature';
import { DataProvider } from '../../app/server/DataProvider';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { components } from '../../components/feature';
import { device } from '../../device/feature';
import { NoReplyError } from '../../device/reach/request';
import { setHouseConnected } from '../../device/reach/testConnection';
import { install } from '../../install';
import { alarmGroups } from '../feature';
import * as joining from '../joining';
import type { RfHubEntry } from '../rfTeams';
import { HubsToAdd } from './HubsToAdd';

install([app, components, device, alarmGroups]);
setI18nConfig('en');

test('adds several hubs one after the other, even if one does not reply', async () => {
  setHouseConnected(true);
  const hubs = ['Hall', 'Attic'].map((name) => ({ id: name, name }) as RfHubEntry);
  let failFirst = (_: Error) => {};
  const add = jest
    .spyOn(joining, 'handleAddDeviceToTeam')
    .mockImplementationOnce(() => new Promise((_, reject) => (failFirst = reject)))
    .mockResolvedValue(true);
  render(
    <DataProvider>
      <HubsToAdd teamId={1} hubs={hubs} />
    </DataProvider>,
  );
  for (const { name } of hubs)
    fireEvent.press(screen.getByLabelText(translate('RFcenter.addHub', { name })));
  expect(screen.getAllByLabelText(translate('loading'))).toHaveLength(2);
  await act(async () => {});
  expect(add.mock.calls.map(([, { name }]) => name)).toEqual(['Hall']);

  await act(async () => failFirst(new NoReplyError()));
  expect(add.mock.calls.map(([, { name }]) => name)).toEqual(['Hall', 'Attic']);
  expect(screen.getByText(translate('deviceNotResponding', { nameDevice: 'Hall' }))).toBeTruthy();
  expect(screen.queryByLabelText(translate('loading'))).toBeNull();
});
