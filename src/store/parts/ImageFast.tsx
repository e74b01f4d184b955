import type { ComponentProps } from 'react';
import { settings } from '../../app/settings';
import { useTheme } from '../../app/theme/theme';
import { ImageCache } from '../../components/pictures/ImageCache';

/** What a picture is asked for with. Other shops keep theirs elsewhere: the key is none of their business. */
export function pictureHeaders(address = ''): Record<string, string> | undefined {
  const host = /^https:\/\/([^/?#]+)/i.exec(address)?.[1]?.toLowerCase() ?? '';
  const isOwn = host === settings.brandSite || host.endsWith(`.${settings.brandSite}`);
  return isOwn ? { Authorization: settings.storePictureKey } : undefined;
}

interface ImageFastProps extends Omit<ComponentProps<typeof ImageCache>, 'url'> {
  /** the address */
  url?: string;
}

/** A picture of the store, on a quiet ground until it is there. */
export function ImageFast({ url, style, ...props }: ImageFastProps) {
  const { imgTemplate } = useTheme();
  return (
    <ImageCache
      {...props}
      url={{ uri: url, headers: pictureHeaders(url) }}
      style={[{ backgroundColor: imgTemplate }, style]}
    />
  );
}
