import { userReducer } from '../../account/slices/user';
import { app } from '../../app/feature';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { NoAnswer, Unreadable } from '../../app/server/exchange';
import { RequestClient } from '../../app/server/RequestClient';
import { appStore } from '../../app/store';
import { setI18nConfig, translate } from '../../app/texts/translate';
import { device } from '../../device/feature';
import { gateways } from '../../device/lan/feature';
import { type Registrar, registerNew } from '../../device/registrars';
import { houseReducer } from '../../house/slices/house';
import { install } from '../../install';
import { changeNetwork } from '../../platform/network/fake';
import { onboarding } from '../feature';
import { finishOnboarding, saveUnsaved } from './finishOnboarding';
import { restoreUnsaved } from './unsaved';
import type { RunControl } from './useRun';

const noted: object[] = [];
const lamp: Registrar = (device, notes: object) => {
  noted.push(notes);
  return registerNew(device);
};

install([
  app,
  device,
  gateways,
  onboarding,
  { slices: { user: userReducer, house: houseReducer }, registrars: { lamp } },
]);

test.each([
  ['The device belongs to somebody else', 1],
  // A server in trouble shows a page, and has refused nothing.
  [new Unreadable('Not loaded'), 0],
] as const)('what a server says is told in words: %s', async (answer, pages) => {
  setI18nConfig('en');
  const opened = jest.spyOn(RootNavigator, 'navigate').mockReturnValue(undefined);
  opened.mockClear();
  const run = { reach: jest.fn(), fail: jest.fn(), complete: jest.fn() } as unknown as RunControl;
  const topics = { rootId: 'wallsw-0123456789AB', isRestoreDevice: false } as never;
  appStore.dispatch({ type: 'INIT_USER', dataUser: { id: 15, token_id: 't' } });
  jest.spyOn(RequestClient, 'post').mockRejectedValue(answer);
  await finishOnboarding({ topics, onDone: () => {} }, run);
  expect(run.fail).toHaveBeenCalledWith(
    translate('configSaveFail', { error: `${answer}` }),
    expect.any(Function),
  );
  expect(opened).toHaveBeenCalledTimes(pages);
});

describe('a device that has its settings while the server cannot be reached', () => {
  const topics = {
    rootId: 'wallsw-0123456789AB',
    topicSub: 'u/15/wallsw-0123456789AB/17',
    topicPub: 'u/15/wallsw-0123456789AB/17/ok',
    isRestoreDevice: false,
  };
  const run = { reach: jest.fn(), fail: jest.fn(), complete: jest.fn() } as unknown as RunControl;
  let isReached: boolean;
  let asked: number;
  const turnTo = (house: number) =>
    appStore.dispatch({ type: 'SET_DATA_HOUSE', house: { id: house, name: 'House', rooms: [] } });

  beforeEach(() => {
    jest.useFakeTimers();
    isReached = false;
    asked = 0;
    jest.spyOn(RequestClient, 'getP').mockRejectedValue('no house');
    jest.spyOn(RequestClient, 'post').mockImplementation(async (url: string) => {
      if (url.endsWith('addDeviceRoot')) asked++;
      if (!isReached) throw new NoAnswer();
      return { status: true, data: [{ id: 'new', root_id: topics.rootId }] } as never;
    });
    appStore.dispatch({ type: 'INIT_USER', dataUser: { id: 15, token_id: 't' } });
    turnTo(7);
  });
  afterEach(() => jest.useRealTimers());

  test('is saved by itself later, with a pause between two requests', async () => {
    await finishOnboarding({ topics, onDone: () => {} }, run);
    expect(run.fail).toHaveBeenLastCalledWith(
      translate('connectNetworkSave'),
      expect.any(Function),
      true,
    );
    // Each report of the phone is a chance, and no reason to ask more often.
    for (let times = 0; times < 50; times++) changeNetwork({ isInternetReachable: true });
    await jest.advanceTimersByTimeAsync(60_000);
    expect(asked).toBe(3);
    isReached = true;
    await jest.advanceTimersByTimeAsync(60_000);
    expect(run.complete).toHaveBeenCalledTimes(1);
    await jest.advanceTimersByTimeAsync(600_000);
    expect(asked).toBe(4);
  });

  test.each([
    ['a new one', false],
    ['one that the house knows', true],
  ])('waits for its own house, also when the app was closed meanwhile: %s', async (_, isKnown) => {
    noted.length = 0;
    const how = { by: 'lamp', notes: { place: 3 } };
    await finishOnboarding(
      {
        topics: { ...topics, isRestoreDevice: isKnown },
        ...(isKnown ? { restoration: how } : { registration: how }),
        onDone: () => {},
      },
      run,
    );
    turnTo(8);
    isReached = true;
    await jest.advanceTimersByTimeAsync(600_000);
    saveUnsaved();
    await jest.advanceTimersByTimeAsync(600_000);
    expect(asked).toBe(1);
    await restoreUnsaved();
    turnTo(7);
    saveUnsaved();
    saveUnsaved();
    await jest.advanceTimersByTimeAsync(600_000);
    expect(asked).toBe(2);
    expect(noted).toEqual([{ place: 3 }, { place: 3 }]);
  });
});
