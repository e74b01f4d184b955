import { useAppSelector } from '../app/store';
import { useIsOffline } from '../app/useIsConnected';
import { useNearbyScan } from './nearbyDevices';

/** Looks for doors, gates and lamps nearby while the phone reaches the house neither over the broker nor a gateway. */
export function NearbyScan() {
  const isSignedIn = useAppSelector(({ user }) => !!user?.id);
  const isLanMode = useAppSelector(({ tcp }) => !!tcp.socket);
  const isReached = useAppSelector(({ socket }) => !!socket.socket?.isConnected());
  const isOffline = useIsOffline();
  useNearbyScan(isSignedIn && !isLanMode && (isOffline || !isReached));
  return null;
}
