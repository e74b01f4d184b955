import { Image } from 'expo-image';
import { type ReactNode, useMemo, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { FlagBaseUrl } from '../../app/flags';

interface ServerImageProps {
  uri: string;
  tintColor?: string;
  style?: StyleProp<ViewStyle>;
  /** stands in until the picture is there, or when it cannot be had */
  children: ReactNode;
}

/** The address of the same picture on the other of the server's two hosts. */
function onOtherHost(address: string): string {
  const [main = '', backup = ''] = FlagBaseUrl.list;
  return address.includes(main) ? address.replace(main, backup) : address.replace(backup, main);
}

/** What was shown once is kept, and comes at once the next time. */
const shownBefore = new Set<string>();

/** A picture of the server, fitted whole. One that does not load is tried once on the other host. */
export function ServerImage({ uri, tintColor, style, children }: ServerImageProps) {
  const mayRetry = useRef(true);
  const [instead, setInstead] = useState<{ of: string; uri?: string }>();
  const [loaded, setLoaded] = useState<string>();
  const address = instead?.of === uri ? instead.uri : uri;
  const isThere = !!address && (loaded === address || shownBefore.has(address));
  // Most tiles hold one, and are drawn with every word of their device.
  const picture = useMemo(
    () =>
      address ? (
        <Image
          source={{ uri: address }}
          contentFit="contain"
          cachePolicy="memory-disk"
          recyclingKey={address}
          tintColor={tintColor}
          style={StyleSheet.absoluteFill}
          onLoad={() => {
            shownBefore.add(address);
            setLoaded(address);
          }}
          onError={() => {
            shownBefore.delete(address);
            setLoaded(undefined);
            setInstead({ of: uri, uri: mayRetry.current ? onOtherHost(address) : undefined });
            mayRetry.current = false;
          }}
        />
      ) : null,
    [address, tintColor, uri],
  );
  return (
    <View aria-hidden style={style}>
      {isThere ? null : children}
      {picture}
    </View>
  );
}
