import { useEffect, useState } from 'react';
import { KEY_PERMISSION_ALL_TYPE_ALARM } from '../../app/constants/roles';
import { formatDate } from '../../app/helpers/dates';
import type { DeviceRecord } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { InfoRow } from '../../components/rows/InfoRow';
import { getDeviceById } from '../../device/lookup';
import { checkAllowByPermission } from '../../device/rights';
import { choiceOf } from '../keepers';
import { ModalQuickAlarmNew } from './ModalQuickAlarmNew';
import { isPending, loadQuickTimer } from './quickTimers';

interface QuickTimerRowProps {
  device: DeviceRecord;
  /** grows when the page is to be loaded again */
  refreshes: number;
}

/** A row of a device's page: switches the channel in a few minutes. */
export function QuickTimerRow({ device, refreshes }: QuickTimerRowProps) {
  const { id } = device;
  const timer = useAppSelector((state) => state.alarm.listQuickAlarm[id]);
  const [isOpen, setOpen] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked again with every refresh
  useEffect(() => {
    const record = getDeviceById(id);
    if (checkAllowByPermission(record, KEY_PERMISSION_ALL_TYPE_ALARM) && record)
      void loadQuickTimer(record);
  }, [id, refreshes]);

  const textOf = () => {
    if (!isPending(timer)) return;
    const time = formatDate(timer.alarm_time ?? '', 'HH:mm');
    const isOff = choiceOf(device, timer) === 'off';
    return translate(isOff ? 'alarm.quickOff' : 'alarm.quickOn', { time });
  };
  return (
    <>
      <InfoRow
        icon="timer-outline"
        title="alarm.quickTimer"
        sub={textOf()}
        onPress={() =>
          checkAllowByPermission(device, KEY_PERMISSION_ALL_TYPE_ALARM, true) && setOpen(true)
        }
      />
      <ModalQuickAlarmNew
        device={device}
        timer={timer}
        isVisible={isOpen}
        onHind={() => setOpen(false)}
      />
    </>
  );
}
