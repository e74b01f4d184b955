import { useEffect, useEffectEvent, useState } from 'react';
import { Image } from 'react-native';
import { callSimulator } from './simulator';
import { CameraFailure } from './types';
import type { AlarmPictureComponent } from './views';

export const AlarmPicture: AlarmPictureComponent = ({ camera, name, onPicture, onFail, style }) => {
  const { uuid, password } = camera;
  const [shown, setShown] = useState<{ name: string; uri: string }>();
  const fail = useEffectEvent((error: unknown) =>
    onFail(error instanceof CameraFailure ? error.reason : 'offline'),
  );
  useEffect(() => {
    let isCurrent = true;
    callSimulator('openAlarmPicture', { camera: { uuid, password }, name }).then(
      (uri) => isCurrent && setShown({ name, uri }),
      (error) => isCurrent && fail(error),
    );
    return () => {
      isCurrent = false;
    };
  }, [uuid, password, name]);
  if (shown?.name !== name) return null;
  return (
    <Image
      source={{ uri: shown.uri }}
      resizeMode="contain"
      onLoad={onPicture}
      style={style as object}
    />
  );
};
