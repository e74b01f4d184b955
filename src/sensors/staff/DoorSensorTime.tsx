import { useEffect } from 'react';
import type { DeviceRecord } from '../../app/records';
import { fontSize, fontWeight } from '../../app/theme/tokens';
import { TextView } from '../../components/TextView';
import { OcsCmd } from '../../device/frames/SensorCmd';
import { MqttControlNew } from '../../device/mqtt/send';

/** Gives a door sensor the time, and shows what its clock makes of it. */
export function DoorSensorTime({ device }: { device: DeviceRecord }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the screen opens
  useEffect(() => {
    MqttControlNew.sendCmd(device, OcsCmd.sendCalibTimestamp(device.root_type));
  }, []);
  return <TextView text={device.calibTime || '-'} style={style} />;
}

const style = {
  fontSize: fontSize.headline,
  fontWeight: fontWeight.bold,
  textAlign: 'center',
} as const;
