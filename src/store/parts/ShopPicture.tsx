import type { ImageStyle, StyleProp } from 'react-native';
import { getUriAvatar } from '../../components/pictures/avatars';
import { ImageCache } from '../../components/pictures/ImageCache';
import { pictureHeaders } from './ImageFast';

interface ShopPictureProps {
  avatar?: string;
  /** must contain the size */
  style: StyleProp<ImageStyle>;
}

/** The picture of a shop, or a drawing if it has none. */
export function ShopPicture({ avatar, style }: ShopPictureProps) {
  const source = getUriAvatar({ avatar });
  const url = 'uri' in source ? { ...source, headers: pictureHeaders(source.uri) } : source;
  return <ImageCache aria-hidden url={url} style={style} />;
}
