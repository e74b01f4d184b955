import { useEffect, useState } from 'react';
import { useIsAppActive } from '../../app/phone/useIsAppActive';
import { useIsOffline } from '../../app/phone/useIsConnected';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { STATE_CONNECT_TCP_BEGIN } from '../../device/lan/slices';

/** ms; shorter interruptions are not reported */
const DISCONNECTED_DELAY = 2000;

/**
 * How the app is connected to the house, unless it is connected as usual. Show this where it doesn't move any device: the
 * connection may change while the user is about to tap one.
 */
export function useConnectionStatus(): string | undefined {
  const isLanMode = useAppSelector(({ tcp }) => !!tcp.socket);
  const isSearching = useAppSelector(({ tcp }) => tcp.state === STATE_CONNECT_TCP_BEGIN);
  const isConnected = useAppSelector(({ socket }) => !!socket.socket?.isConnected());
  const isOffline = useIsOffline();
  const isActive = useIsAppActive();
  const [isLasting, setLasting] = useState(false);
  useEffect(() => {
    if (isConnected || !isActive) return setLasting(false);
    const timer = setTimeout(() => setLasting(true), DISCONNECTED_DELAY);
    return () => clearTimeout(timer);
  }, [isConnected, isActive]);
  if (isLanMode) return translate('home.lanMode');
  if (isSearching) return translate('home.connecting');
  // Don't check the broker first: its connection may seem open long after the network is gone.
  if (isOffline) return translate('home.noInternet');
  return isLasting ? translate('home.connecting') : undefined;
}

/** The title of a page with devices, and below it the status of the connection. */
export function useTitleWithStatus(title: string): string {
  const status = useConnectionStatus();
  return status ? `${title}\n${status}` : title;
}
