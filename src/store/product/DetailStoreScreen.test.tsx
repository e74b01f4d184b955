import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react-native';
import { app } from '../../app/feature';
import { DataProvider } from '../../app/server/DataProvider';
import { RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { components } from '../../components/feature';
import { install } from '../../install';
import { store } from '../feature';
import type { StoreProduct } from '../records';
import { setListDataHomeStore } from '../slices/frontPage';
import { DetailStoreScreen } from './DetailStoreScreen';

install([app, components, store]);

test('a link to another product never shows the first one', async () => {
  const code = { code: 'A', name_code: '', price: 2, price_sale: 1 };
  const lamp: StoreProduct = { id: 1, name_products: 'Lamp', product_code: [code] };
  const categorys = [{ id: 1, name_category: 'Lamps', products: [lamp] }];
  appStore.dispatch(setListDataHomeStore({ categorys } as never));
  for (const method of ['get', 'post'] as const)
    jest.spyOn(RequestClient, method).mockImplementation(() => new Promise(() => {}));
  const page = (id: string) => (
    <NavigationContainer>
      <DataProvider>
        <DetailStoreScreen route={{ params: { id } }} />
      </DataProvider>
    </NavigationContainer>
  );
  const { rerender } = render(page('1'));
  await act(async () => {});
  expect(screen.getByRole('heading', { name: 'Lamp' })).toBeTruthy();
  await act(async () => rerender(page('2')));
  expect(screen.queryByRole('heading', { name: 'Lamp' })).toBeNull();
});
