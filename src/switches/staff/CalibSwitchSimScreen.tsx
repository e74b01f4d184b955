import { equalVal } from '../../app/helpers/values';
import { hasPassed } from '../../device/trial';
import { CheckPage, type CheckProps, checkScreen } from '../../staff/checks/CheckPage';
import { ChannelRows, CheckRow, isHeardWell, RssiRow } from '../../staff/checks/rows';

/** Checks a switch with a SIM card. It reports by itself. */
export const CalibSwitchSimScreen = checkScreen(({ device, trial }: CheckProps) => {
  const { name, calibBtn, calibSensor, calibRssi } = device;
  // Its input may answer with more than one good result.
  const isSensing = !!calibSensor && !equalVal(calibSensor, 0);
  const isPassed = hasPassed(calibBtn) && isHeardWell(calibRssi) && isSensing;
  return (
    <CheckPage title={`Chi tiết ${name}`} trial={trial} isPassed={isPassed}>
      <CheckRow label="Nút nhấn" text="Nhấn nút trên thiết bị" isPassed={hasPassed(calibBtn)} />
      <CheckRow label="Cảm biến" text="Sensor" isPassed={hasPassed(calibSensor)} />
      <RssiRow device={device} label="internet" />
      <ChannelRows device={device} label="Nút" />
    </CheckPage>
  );
});
