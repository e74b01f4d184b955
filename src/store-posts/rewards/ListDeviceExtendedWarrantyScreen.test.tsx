import { NavigationContainer } from '@react-navigation/native';
import { render, screen } from '@testing-library/react-native';
import { DataProvider } from '../../app/server/DataProvider';
import { RequestClient } from '../../app/server/RequestClient';
import { setI18nConfig } from '../../app/texts/translate';
import { features } from '../../features';
import { install } from '../../install';
import { ListDeviceExtendedWarrantyScreen } from './ListDeviceExtendedWarrantyScreen';

install(features);
setI18nConfig('en');

test('a warranty includes its last day', async () => {
  jest.spyOn(Date, 'now').mockReturnValue(new Date('2025-03-02T12:00:00').getTime());
  const ends = ['2025-03-01', '2025-03-02', '2025-03-03 13:00:00', '2025-03-05'];
  const data = ends.map((warranty) => ({ id: warranty, root_id: warranty, name: '', warranty }));
  jest.spyOn(RequestClient, 'asUser').mockResolvedValue({ status: true, data });
  await render(
    <DataProvider>
      <NavigationContainer>
        <ListDeviceExtendedWarrantyScreen />
      </NavigationContainer>
    </DataProvider>,
  );
  const left = await screen.findAllByText(/Expired|left$/);
  expect(left.map(({ props }) => props.children)).toEqual([
    'Expired',
    'Less than 1 day left',
    '1 day left',
    '2 days left',
  ]);
});
