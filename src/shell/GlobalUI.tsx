import { useEffect } from 'react';
import { AppState, Dimensions } from 'react-native';
import { useAppSelector } from '../app/store';
import { setHeightScreen, setWidthScreen } from '../app/theme/metrics';
import { notices } from '../platform/notices';
import { HouseLoading } from './HouseLoading';
import { followPushes } from './pushes';

/** The window may have another size when the app comes back. */
function followWindow() {
  const returns = AppState.addEventListener('change', (state) => {
    if (state !== 'active') return;
    const { width, height } = Dimensions.get('window');
    setWidthScreen(width);
    setHeightScreen(height);
  });
  return () => returns.remove();
}

/** What goes on above and behind all screens, as long as the app runs. */
export function GlobalUI() {
  const unread = useAppSelector((state) => state.notification.numNotificationNotRead);
  useEffect(() => notices.setBadge(unread), [unread]);
  useEffect(followWindow, []);
  useEffect(followPushes, []);
  return <HouseLoading />;
}
