import { useRef, useState } from 'react';
import { flashMessageShowError, flashMessageShowSuccess } from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { suggestionDone } from '../app/suggestionDone';
import { translate } from '../app/texts/translate';
import {
  ModalSelectTimeRange,
  type TimeRangeHandle,
} from '../components/pickers/ModalSelectTimeRange';
import type { TimeLimitPeriod } from './slices';
import { isSamePeriod, savePeriod } from './timeLimits';

/** The dialog with which the hours of a device are added and changed. */
export function usePeriodDialog(device: DeviceRecord, periods: readonly TimeLimitPeriod[]) {
  const wheels = useRef<TimeRangeHandle>(null);
  const [isOpen, setOpen] = useState(false);
  const [edited, setEdited] = useState<TimeLimitPeriod>();

  const save = async (time_start: string, time_end: string) => {
    const period = { time_start, time_end };
    if (edited && isSamePeriod(edited, period)) return;
    if (periods.some((one) => isSamePeriod(one, period)))
      return flashMessageShowError(translate('timeLimitErr'));
    try {
      await savePeriod(device, period, edited);
      flashMessageShowSuccess(translate('share.hoursSaved'));
      appStore.dispatch(suggestionDone(device.root_id));
    } catch (error) {
      flashMessageShowError(error);
    }
  };
  return {
    add() {
      setEdited(undefined);
      setOpen(true);
    },
    edit(period: TimeLimitPeriod) {
      wheels.current?.setTimeStartEnd(period.time_start, period.time_end);
      setEdited(period);
      setOpen(true);
    },
    dialog: (
      <ModalSelectTimeRange
        ref={wheels}
        isVisible={isOpen}
        setIsVisible={setOpen}
        title={translate(edited ? 'editTime' : 'addTime')}
        onValueChange={save}
      />
    ),
  };
}
