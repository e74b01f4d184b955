import { act, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import type { CameraSdk } from './types';
import type {
  AlarmPictureComponent,
  AlarmRegionComponent,
  AlarmRegionHandle,
  CameraGridComponent,
  CameraVideoComponent,
} from './views';

/** The native modules of a build that has them: they note what they are told, and answer when a test says so. */
const mockSaid: unknown[][] = [];
const mockListeners: [string, (payload: unknown) => void][] = [];
const mockModule = (name: string) =>
  new Proxy(
    {},
    {
      get: (_, operation) =>
        operation === 'addListener'
          ? (event: string, listener: () => void) => {
              const entry: [string, () => void] = [`${name} ${event}`, listener];
              mockListeners.push(entry);
              return { remove: () => mockListeners.splice(mockListeners.indexOf(entry), 1) };
            }
          : (...given: unknown[]) => void mockSaid.push([name, operation, ...given]),
    },
  );
jest.mock('expo', () => ({
  requireOptionalNativeModule: (name: string) => (name === 'RNVizoTour' ? null : mockModule(name)),
  requireNativeView: (name: string) => {
    const { createElement, useImperativeHandle } = jest.requireActual('react');
    return ({ ref, ...props }: { ref?: unknown }) => {
      useImperativeHandle(ref, () => mockModule(name));
      return createElement('View', { ...props, testID: name });
    };
  },
}));
const { cameraSdk, CameraVideo, CameraGrid, AlarmPicture, AlarmRegion } = jest.requireActual<{
  cameraSdk: CameraSdk;
  CameraVideo: CameraVideoComponent;
  CameraGrid: CameraGridComponent;
  AlarmPicture: AlarmPictureComponent;
  AlarmRegion: AlarmRegionComponent;
}>('.');
const tell = (view: string, event: string, key: unknown) =>
  act(() => screen.getByTestId(view).props[event]({ nativeEvent: { key } }));

/** Events come when the question was asked. */
async function answer(event: string, payload: unknown) {
  await new Promise((ready) => setImmediate(ready));
  for (const [name, listener] of [...mockListeners]) if (name === event) listener(payload);
}
const camera = { uuid: 'a1', password: 'secret' };
beforeEach(() => mockSaid.splice(0));

test('a setting is what this camera answers, not another one, and nothing unreadable', async () => {
  const volume = cameraSdk.ask('read', { camera, setting: 'volume' });
  const event = 'CameraAudioOutput getAudioOutputConfigResult';
  await answer(event, { key: '{"volume":10}', uuid: 'b2' });
  await answer(event, 'no record');
  await answer(event, { key: '{"volume":70}', uuid: 'a1' });
  expect(await volume).toBe(70);
  expect(mockSaid).toEqual([
    ['ControlCamera', 'loginDevice', 'a1', 'secret'],
    ['CameraAudioOutput', 'initFunction', 'a1'],
  ]);
});

test('questions with the same answer wait for one another', async () => {
  const event = 'CameraAudioOutput getAudioOutputConfigResult';
  const first = cameraSdk.ask('read', { camera, setting: 'volume' });
  const second = cameraSdk.ask('read', { camera: { ...camera, uuid: 'b2' }, setting: 'volume' });
  await answer(event, '{"volume":1}');
  await answer(event, '{"volume":2}');
  expect([await first, await second]).toEqual([1, 2]);
});

test('a change is done when the camera says so, and refused when it says no', async () => {
  const change = () => cameraSdk.ask('setPassword', { camera, password: 'new' });
  const taken = change();
  await answer('ControlCamera onModifyPassword', 'true');
  await expect(taken).resolves.toBe(true);
  expect(mockSaid).toEqual([['ControlCamera', 'changerPasswordCamera', 'a1', 'new', 'secret']]);

  const refused = change();
  await answer('ControlCamera onModifyPassword', false);
  await expect(refused).rejects.toMatchObject({ reason: 'refused' });
});

test('new cameras are told as they join, until nobody waits any more', async () => {
  const news = jest.fn();
  const wifi = { wifiName: 'Home', wifiPass: 'pass', cameraPassword: 'secret' };
  const end = cameraSdk.begin('broadcastWifi', wifi, { news, fail: jest.fn() });
  const found = { devSn: 'a1', devName: 'IPC', devTypeRN: 24 };
  const event = 'SmConfigCamera registerOnFunDeviceWiFiConfigListener';
  await answer(event, JSON.stringify({ funDevice: JSON.stringify(found) }));
  expect(news).toHaveBeenCalledWith(found);
  end();
  await answer(event, JSON.stringify({ funDevice: JSON.stringify(found) }));
  expect(news).toHaveBeenCalledTimes(1);
  expect(mockSaid.slice(-2)).toContainEqual(['SmConfigCamera', 'stopSmartConfig']);
});

test('what has no module in this build says so', async () => {
  await expect(cameraSdk.ask('read', { camera, setting: 'isTracking' })).rejects.toMatchObject({
    reason: 'missing',
  });
  await expect(cameraSdk.ask('read', { camera, setting: 'watermark' })).rejects.toMatchObject({
    reason: 'missing',
  });
});

test('the picture of a camera is there when its view is prepared', () => {
  const onPicture = jest.fn();
  const onFail = jest.fn();
  render(<CameraVideo {...{ camera, onPicture, onFail }} isHD isMute isTalk={false} />);
  expect(screen.getByTestId('CloudCameraView').props).toMatchObject({
    ...{ serial: 'a1', passCamera: 'secret', isHD: true },
  });
  expect(mockSaid).toContainEqual(['ControlCamera', 'loginDevice', 'a1', 'secret']);
  tell('CloudCameraView', 'onPrepared', 'something else');
  expect(onPicture).not.toHaveBeenCalled();
  tell('CloudCameraView', 'onPrepared', 'EVENT_ON_PREPARED');
  expect(onPicture).toHaveBeenCalled();
});

test('several cameras are given to one view, each with its place', () => {
  render(<CameraGrid cameras={[camera, undefined]} width={360} height={270} isRotated={false} />);
  expect(JSON.parse(screen.getByTestId('CameraMultipleVizo').props.initData)).toEqual({
    ...{ listPass: ['secret', ''], listDevSn: ['a1', ''] },
  });
});

test('the picture of an alarm is shown, saved, and forgotten by the phone', async () => {
  const name = '/idea0/07.03.20[M][@1][0].jpg';
  const onPicture = jest.fn();
  const { unmount } = render(
    <AlarmPicture {...{ camera, name, onPicture }} day="2024-05-31" place={3} onFail={jest.fn()} />,
  );
  const view = 'RCTImageVizo';
  expect(screen.getByTestId(view).props).toMatchObject({
    ...{ serial: 'a1', positionImage: 3, nameFile: name },
  });
  tell(view, 'onLoadImageSuccess', '{"key":false}');
  expect(onPicture).not.toHaveBeenCalled();
  tell(view, 'onLoadImageSuccess', '{"key":true}');
  expect(onPicture).toHaveBeenCalled();

  const save = async (isSaved: boolean) => {
    const saved = cameraSdk.ask('saveAlarmPicture', { camera, name });
    await new Promise((ready) => setImmediate(ready));
    tell(view, 'onDownloadSuccess', JSON.stringify({ key: isSaved }));
    return saved;
  };
  await save(true);
  expect(mockSaid.at(-1)).toEqual([view, 'COMMAND_ID_DOWNLOAD_FILE', name]);
  await expect(save(false)).rejects.toMatchObject({ reason: 'refused' });
  unmount();
  expect(mockSaid.at(-1)).toEqual([view, 'COMMAND_ID_REMOVE_FILE']);
});

test('the area of the alarm is drawn, put back and saved in its own view', () => {
  const ref = createRef<AlarmRegionHandle>();
  const [onChange, onSave] = [jest.fn(), jest.fn()];
  render(
    <AlarmRegion {...{ ref, camera, onChange, onSave }} onFail={jest.fn()} labelOf={() => ''} />,
  );
  const view = 'RTCAlertSetPreview';
  tell(view, 'onChanger', true);
  tell(view, 'onChanger', false);
  expect(onChange.mock.calls).toEqual([[true], [false]]);
  ref.current?.restore();
  ref.current?.save();
  expect(mockSaid.slice(-2)).toEqual([
    [view, 'DO_EVENT_RESTORE'],
    [view, 'DO_EVENT_SAVE_SUCCESS'],
  ]);
  tell(view, 'onSaveSuccessConfig', false);
  tell(view, 'onSaveSuccessConfig', true);
  expect(onSave.mock.calls).toEqual([[false], [true]]);
});
