import { useAppSelector } from '../app/store';
import { useIsOffline } from '../app/useIsConnected';
import { useNearbyScan } from './nearbyDevices';

/** Looks for doors, gates and lamps nearby while the phone has no connection to the broker or a gateway. */
export function NearbyScan() {
  const isSignedIn = useAppSelector(({ user }) => !!user?.id);
  const isLanMode = useAppSelector(({ tcp }) => !!tcp.socket);
  const isReached = useAppSelector(({ socket }) => !!socket.socket?.isConnected());
  const isOffline = useIsOffline();
  useNearbyScan(isSignedIn && !isLanMode && (isOffline || !isReached));
  return null;
}
