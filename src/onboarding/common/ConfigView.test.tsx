import { render } from '@testing-library/react-native';
import { DataProvider } from '../../app/server/DataProvider';
import { features } from '../../features';
import { install } from '../../install';
import { ConfigView } from './ConfigView';
import { CONFIGURE, complete, failStep, getConfigStatusInit, reach } from './steps';

const mockPhone = { isKeptAwake: false };
jest.mock('../../platform/keepAwake', () => ({
  keepAwake() {
    mockPhone.isKeptAwake = true;
    return () => {
      mockPhone.isKeptAwake = false;
    };
  },
}));

install(features);

test('keeps the phone from locking itself until the device is set up or the setup has failed', async () => {
  const searching = getConfigStatusInit();
  const configuring = reach(searching, CONFIGURE);
  const view = await render(<ConfigView status={searching} />, { wrapper: DataProvider });
  for (const [status, isKeptAwake] of [
    [searching, true],
    [configuring, true],
    [failStep(configuring, 'No reply'), false],
    [reach(searching, CONFIGURE), true],
    [complete(configuring), false],
  ] as const) {
    await view.rerender(<ConfigView status={status} />);
    expect(mockPhone).toEqual({ isKeptAwake });
  }
});
