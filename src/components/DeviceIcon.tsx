import { useRef, useState } from 'react';
import { View } from 'react-native';
import { FlagBaseUrl } from '../app/flags';
import type { DeviceRecord } from '../app/records';
import { useTheme } from '../app/theme/theme';
import { checkOnline } from '../device/DeviceStatus';
import { getColorIconDevice } from './deviceColors';
import { ImageCache } from './ImageCache';
import type { DeviceSource } from './pictures/deviceSource';
import type { ThingState } from './pictures/drawn';
import { ImageRegistry } from './pictures/ImageRegistry';

export interface DeviceIconProps {
  device: DeviceRecord;
  /** points, or a part of the parent's size */
  size?: number | `${number}%`;
}
interface Props extends DeviceIconProps {
  source: DeviceSource;
  isTinted?: boolean;
}

/** The address of the same picture on the other of the server's two hosts. */
function onOtherHost(address: string): string {
  const [main = '', backup = ''] = FlagBaseUrl.list;
  return address.includes(main) ? address.replace(main, backup) : address.replace(backup, main);
}

/** A device's picture in the look of its state. A server's picture that does not load is replaced. */
export function DeviceIcon({ device, size = '50%', source, isTinted }: Props) {
  const palette = useTheme();
  const mayRetry = useRef(true);
  const [instead, setInstead] = useState<{ of: string; show: DeviceSource }>();

  const isOnline = checkOnline(device);
  const color = getColorIconDevice(device);
  const box = { width: size, aspectRatio: 1, opacity: isOnline ? 1 : 0.8 };

  const wanted = typeof source === 'function' ? undefined : source.uri;
  const Shown = wanted !== undefined && instead?.of === wanted ? instead.show : source;
  if (typeof Shown === 'function') {
    const isOn = color !== palette.iconDeviceOff;
    const state: ThingState = !isOnline ? 'offline' : isOn ? 'on' : 'off';
    return (
      <View aria-hidden style={box}>
        <Shown width="100%" height="100%" color={color} state={state} />
      </View>
    );
  }
  return (
    <ImageCache
      url={Shown}
      resizeMode="contain"
      aria-hidden
      style={{ ...box, tintColor: isTinted ? color : undefined }}
      onError={() => {
        const show = mayRetry.current
          ? { uri: onOtherHost(Shown.uri) }
          : ImageRegistry.iconDeviceDefault;
        mayRetry.current = false;
        setInstead({ of: wanted ?? '', show });
      }}
    />
  );
}
