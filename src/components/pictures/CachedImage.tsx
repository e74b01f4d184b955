import type { ImageStyle, StyleProp } from 'react-native';
import type { SvgDrawing } from '../../app/drawings/svg';
import type { DeviceRecord } from '../../app/records';
import { ImageCache } from './ImageCache';
import { ImageRegistry } from './ImageRegistry';
import { useFailedImage } from './useFailedImage';

type Icon = string | { uri?: string } | SvgDrawing;

interface CachedImageProps {
  device?: DeviceRecord & { icon?: Icon; iconUri?: Icon };
  /** Points */
  size?: number;
  /** Replaces the icon of the device */
  iconUri?: Icon;
  /** Without effect: the phone stores icons by URL, so that a new one never shows the old picture. */
  cacheKey?: string;
  style?: StyleProp<ImageStyle>;
}

/** Icon of a device from a URL. The phone keeps it. If it can't be loaded, shows the usual icon of devices. */
export function CachedImage({ device, size = 50, iconUri, style }: CachedImageProps) {
  const icon = iconUri ?? device?.iconUri ?? device?.icon;
  const uri = typeof icon === 'object' ? icon.uri : icon;
  const [failed, setFailed] = useFailedImage<string>();
  const isUsable = typeof uri === 'string' && /^https?:/.test(uri) && failed !== uri;
  const drawing = typeof icon === 'function' ? icon : ImageRegistry.iconDeviceDefault;
  return (
    <ImageCache
      url={isUsable ? { uri } : drawing}
      resizeMode="contain"
      showSkeleton
      onError={() => setFailed(String(uri))}
      style={[{ width: size, height: size }, style]}
    />
  );
}
