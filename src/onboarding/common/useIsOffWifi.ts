import { useEffect, useState } from 'react';
import { network } from '../../platform/network';

/** True while the phone is not in the network of the house. */
export function useIsOffWifi() {
  const [isOff, setOff] = useState(false);
  useEffect(
    () => network.onChange(({ type, isConnected }) => setOff(type === 'cellular' || !isConnected)),
    [],
  );
  return isOff;
}
