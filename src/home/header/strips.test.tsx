import { act, render } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { type AlertRequest, setAlertHost } from '../../app/alert';
import { app } from '../../app/feature';
import { setApiBanners } from '../../app/slices/notices';
import { appStore } from '../../app/store';
import { install } from '../../install';
import { phoneInfo } from '../../platform/phoneInfo';
import { initAppReducer, setInitAppData } from '../../shell/initApp';
import { NotifyAppVersion } from './StatusStrips';

install([app, { slices: { initAppData: initAppReducer } }]);
const { dispatch, getState } = appStore;

test('a newer version is told of once, and asked for when this one works no longer', () => {
  Object.assign(phoneInfo, { buildNumber: '31234' });
  const asked: AlertRequest[] = [];
  setAlertHost((request) => asked.push(request));
  render(
    <Provider store={appStore as never}>
      <NotifyAppVersion />
    </Provider>,
  );
  const publish = (last_version: number, version_smaller_requite_update = 0) =>
    act(() => {
      const android = { message: 'New', link: 'https://x', last_version };
      dispatch(setInitAppData({ android: { ...android, version_smaller_requite_update } }));
    });
  const told = () => getState().setting.bannerNotify.map(({ text }) => text);

  // Android builds count by their last four digits.
  publish(1234);
  expect(told()).toEqual([]);
  publish(1235);
  publish(1236);
  expect(told()).toEqual(['New']);
  act(() => dispatch(setApiBanners([])));
  expect(told()).toEqual(['New']);
  expect(asked).toEqual([]);
  publish(1236, 1235);
  expect(asked).toHaveLength(1);
});
