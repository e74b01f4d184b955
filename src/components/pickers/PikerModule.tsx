import { type Ref, useImperativeHandle, useState } from 'react';
import { padNumber } from '../../app/helpers/values';
import type { Numeric } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { hours, minutes } from './CrossPlatformTimePicker';
import { ListDialog } from './ListDialog';

interface PickerHandle {
  show: () => void;
}
interface PikerModuleProps {
  hour: Numeric;
  minute: Numeric;
  /** They open the dialogs. */
  pickerRefHour: Ref<PickerHandle>;
  pickerRefMinute: Ref<PickerHandle>;
  setHour: (hour: string) => void;
  setMinute: (minute: string) => void;
}

/** Like `PickerTime`, but with a separate handle for each dialog. */
export function PikerModule(props: PikerModuleProps) {
  const [open, setOpen] = useState<'hour' | 'minute'>();
  useImperativeHandle(props.pickerRefHour, () => ({ show: () => setOpen('hour') }));
  useImperativeHandle(props.pickerRefMinute, () => ({ show: () => setOpen('minute') }));
  const close = () => setOpen(undefined);
  return (
    <>
      <ListDialog
        isVisible={open === 'hour'}
        title={translate('selectHour')}
        entries={hours}
        selected={padNumber(props.hour)}
        onSelect={props.setHour}
        onClose={close}
      />
      <ListDialog
        isVisible={open === 'minute'}
        title={translate('selectMinute')}
        entries={minutes}
        selected={padNumber(props.minute)}
        onSelect={props.setMinute}
        onClose={close}
      />
    </>
  );
}
