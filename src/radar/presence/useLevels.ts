import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { sendCommand } from '../../device/mqtt/send';
import { askSetting } from '../../device/settings';
import { RadaCmd } from './RadaCmd';

/**
 * What a radar measures now. It tells so several times a second, from `watch` until another screen or another app
 * comes to the front.
 */
export function useLevels(radar: DeviceRecord) {
  const readings = useAppSelector((state) => state.calib.rada[radar.id]);
  const [isWatching, setWatching] = useState(false);
  const watched = useRef<DeviceRecord>(undefined);

  const stop = useCallback(() => {
    if (watched.current)
      sendCommand(watched.current, RadaCmd.cmdSetStopChart(watched.current.root_type));
    watched.current = undefined;
    setWatching(false);
  }, []);
  useFocusEffect(useCallback(() => stop, [stop]));
  useEffect(() => {
    const leaving = AppState.addEventListener('change', (state) => {
      if (state === 'background') stop();
    });
    return () => leaving.remove();
  }, [stop]);

  const watch = async () => {
    watched.current = radar;
    setWatching(true);
    if (!(await askSetting(radar, RadaCmd.cmdGetChartSetting(radar)))) setWatching(false);
  };
  return { readings, isWatching, watch, stop };
}
