import { currentUser } from '../app/session';
import { appStore } from '../app/store';
import { addressQuery } from '../store/requests';
import { dataOf, testChanges } from '../testChanges';
import { addOrUpdateInfo } from './addresses/requests';

const address = dataOf(
  () => addressQuery,
  () => [appStore.getState().store.userInfo?.address],
);
const home = {
  user_id: 0,
  name: 'Lan',
  phone: '0912345678',
  province_id: 1,
  province_name: 'Hà Nội',
  district_id: 102,
  district_name: 'Quận Hoàn Kiếm',
  ward_id: '1022',
  ward_name: 'Phường Hàng Bài',
};
const save = (street: string) =>
  addOrUpdateInfo({ ...home, user_id: currentUser()?.id ?? '', address: street });

testChanges({ 'user/save_address': [address, () => save('12 Hàng Bài')] });
