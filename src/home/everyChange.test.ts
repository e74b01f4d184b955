import { appStore } from '../app/store';
import { fetchListRoom } from '../device/house/loading';
import { testChanges } from '../testChanges';
import { deviceOf } from '../testServer';
import { pinToHeader, setHeaderDeviceStatus } from './header/pin';
import { TYPE_DEVICE_IN_ATM } from './header/positions';

const pin = (name: string) => pinToHeader(deviceOf(name).root_id, TYPE_DEVICE_IN_ATM);
const header = {
  load: () => appStore.dispatch(fetchListRoom()),
  texts() {
    const { isShow, data } = appStore.getState().setting.showHomeATM;
    return [`${data?.device_name} ${isShow}`];
  },
};

testChanges(
  {
    'Device/setHeaderDevice': [header, () => pin('Main breaker')],
    'Device/setHeaderDeviceStatus': [
      header,
      () =>
        setHeaderDeviceStatus(appStore.getState().setting.showHomeATM.data?.root_id ?? '', false),
    ],
  },
  () => pin('Workshop breaker'),
);
