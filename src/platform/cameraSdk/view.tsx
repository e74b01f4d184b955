import { requireNativeView, requireOptionalNativeModule } from 'expo';
import { type ComponentType, type Ref, useEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, Platform, type StyleProp, type ViewStyle } from 'react-native';
import type { CameraModule, FindModule } from './modules';
import type { CameraVideoComponent } from './video';

type Commands = Record<string, (...given: unknown[]) => unknown>;
interface Told {
  nativeEvent: { key?: unknown };
}

/** The maker's view of one camera. All its events carry their payload as `key`. */
interface NativeVideoProps {
  ref?: Ref<Commands>;
  serial: string;
  passCamera: string;
  width: number;
  height: number;
  isHD: boolean;
  isMute: boolean;
  isTalk: boolean;
  isShowControlBar: boolean;
  onPrepared: (event: Told) => void;
  onBufferListener: (event: Told) => void;
  onListRecordListener: (event: Told) => void;
  onCameraCapture: (event: Told) => void;
  onCameraDownloadFile: (event: Told) => void;
  onLayout: (event: LayoutChangeEvent) => void;
  style?: StyleProp<ViewStyle>;
}

/** What the view is told, and how an iPhone says it to the module that plays the picture there. */
const commands: Record<string, readonly string[]> = {
  COMMAND_ID_PLAY_MEDIA_REAL: ['stopRecord', 'setup'],
  COMMAND_ID_PLAY_VIDEO_RECORD_BY_FILE: ['startPlayBack'],
  COMMAND_ID_REQUEST_RECORD_BY_FILE: ['startSearchFile'],
  COMMAND_ID_SEEK_RECORD_BY_FILE: ['seekToTime'],
  COMMAND_ID_DOWNLOAD_FILE_RECORD: ['onSaveVideoRecord'],
  COMMAND_ID_REQUEST_CAPTURE_VIZO: ['snapImage'],
  COMMAND_ID_STOP_TALE_WHEN_BACK: ['stop'],
};
const isIos = Platform.OS === 'ios';

export const findModule: FindModule = (name) =>
  name === 'CameraView' ? shownView : requireOptionalNativeModule<CameraModule>(name);

/** The view that was opened last: it takes the commands. */
let shown: Commands | null = null;
const listeners = new Set<[event: string, listener: (payload: unknown) => void]>();

function command(id: string, ...given: unknown[]) {
  const player = isIos ? requireOptionalNativeModule<Commands>('CameraPlayer') : null;
  if (player) for (const operation of commands[id] ?? []) player[operation]?.(...given);
  else shown?.[id]?.(...given);
}

/** The view as if it were one more module. */
const shownView: CameraModule = {
  addListener(event, listener) {
    const entry: [string, typeof listener] = [event, listener];
    listeners.add(entry);
    return { remove: () => listeners.delete(entry) };
  },
  ...Object.fromEntries(
    Object.keys(commands).map((id) => [id, (...given: unknown[]) => command(id, ...given)]),
  ),
};
const tell =
  (event: string) =>
  ({ nativeEvent }: Told) => {
    for (const [wanted, listener] of listeners) if (wanted === event) listener(nativeEvent);
  };
const tellers = {
  onListRecordListener: tell('onListRecordListener'),
  onCameraCapture: tell('onCameraCapture'),
  onCameraDownloadFile: tell('onCameraDownloadFile'),
};

let NativeVideo: ComponentType<NativeVideoProps> | undefined;

/** What a camera sees, drawn by the maker's own view. */
export const NativeCameraVideo: CameraVideoComponent = (props) => {
  const { camera, recording, onPicture, onFail: _, style, ...sound } = props;
  const { uuid, password } = camera;
  const view = useRef<Commands>(null);
  const [size, setSize] = useState({ width: 0, height: 0 });
  NativeVideo ??= requireNativeView<NativeVideoProps>('CloudCameraView');

  useEffect(() => {
    const own = view.current;
    shown = own;
    const control = requireOptionalNativeModule<Commands>('ControlCamera');
    control?.loginDevice?.(uuid, password);
    if (isIos) control?.selectDevice?.(uuid, password);
    return () => {
      command('COMMAND_ID_STOP_TALE_WHEN_BACK');
      if (shown === own) shown = null;
    };
  }, [uuid, password]);

  const recData = recording?.recData;
  useEffect(() => {
    if (recData === undefined) return;
    command('COMMAND_ID_PLAY_VIDEO_RECORD_BY_FILE', recData);
    return () => command('COMMAND_ID_PLAY_MEDIA_REAL');
  }, [recData]);
  const from = recording?.from;
  useEffect(() => {
    if (from) command('COMMAND_ID_SEEK_RECORD_BY_FILE', from);
  }, [from]);

  return (
    <NativeVideo
      ref={view}
      serial={uuid}
      passCamera={password}
      {...{ ...size, ...sound, ...tellers, style }}
      isShowControlBar={false}
      onLayout={({ nativeEvent: { layout } }) =>
        setSize({ width: layout.width, height: layout.height })
      }
      onPrepared={({ nativeEvent }) => {
        if (nativeEvent.key === 'EVENT_ON_PREPARED') onPicture();
      }}
      onBufferListener={onPicture}
    />
  );
};
