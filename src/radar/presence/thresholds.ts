import type { DeviceRecord } from '../../app/records';
import { hasSameContent } from '../../app/server/updates';
import { appStore } from '../../app/store';
import { type RadarThresholds, setRadaCalibAction } from '../../device/changes/calib';
import { requestReply } from '../../device/reach/request';
import { sendCommand } from '../../device/reach/send';
import { sendSetting } from '../../device/settings/send';
import { RadaCmd } from './RadaCmd';
import { obstacleToSetRadar } from './rights';

/** Whether a radar has these thresholds. It only reports them with its readings. */
async function hasThresholds(radar: DeviceRecord, thresholds: RadarThresholds, isWatched: boolean) {
  try {
    const { set_sta, set_mov } = await requestReply({
      device: radar,
      command: RadaCmd.cmdGetChartSetting(radar),
      replyCodes: [RadaCmd.VALUE_ENV],
    });
    return hasSameContent({ set_sta, set_mov }, thresholds);
  } finally {
    if (!isWatched) sendCommand(radar, RadaCmd.cmdSetStopChart(radar.root_type));
  }
}

/** Sets the detection thresholds of a radar. `isWatched`: it is sending readings now. */
export async function setThresholds(
  radar: DeviceRecord,
  thresholds: RadarThresholds,
  isWatched: boolean,
): Promise<void> {
  const command = RadaCmd.cmdSetValueDebug(thresholds.set_sta, thresholds.set_mov);
  const isDone = await sendSetting(radar, command, {
    obstacle: obstacleToSetRadar,
    done: 'rada.setEnvSuccess',
    isDone: () => hasThresholds(radar, thresholds, isWatched),
    retry: () => setThresholds(radar, thresholds, isWatched),
  });
  if (isDone) appStore.dispatch(setRadaCalibAction({ id: radar.id, thresholds }));
}
