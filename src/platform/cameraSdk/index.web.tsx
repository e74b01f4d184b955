import { MovingPicture } from '../radio/MovingPicture';
import { begin } from './road';
import { cameraSdkOver } from './steps';
import type { FailureReason } from './types';
import type { CameraVideoComponent, WifiCodeComponent } from './views';

export { AlarmPicture } from './AlarmPicture';
export { AlarmRegion } from './AlarmRegion';

export const cameraSdk = cameraSdkOver(begin);
export const WifiCode: WifiCodeComponent = ({ wifiName, wifiPass, draw }) =>
  draw(JSON.stringify({ s: wifiName, p: wifiPass }));

export const CameraVideo: CameraVideoComponent = ({ onPicture, onFail, style, ...wanted }) => (
  <MovingPicture
    wanted={wanted}
    onPicture={onPicture}
    onEnd={(reason = 'offline') => onFail(reason as FailureReason)}
    style={style}
  />
);
