import { useState } from 'react';
import { clockOf, formatDate } from '../../app/helpers/dates';
import { writeDay, writeFullMoment } from '../../app/written';
import { CalendarPickerModal } from '../../components/pickers/CalendarPickerModal';
import { SingleTimePicker } from '../../components/pickers/SingleTimePicker';
import { MenuItem } from '../../components/rows/MenuItem';
import { RightActionIcon } from '../../components/rows/RightActionIcon';

interface DateTimeButtonProps {
  title: string;
  value: Date;
  onChange: (value: Date) => void;
  /** asks for the day alone */
  isDay?: boolean;
}

/** A moment or a day; a tap on it opens the calendar. */
export function DateTimeButtonTTlock({ title, value, onChange, isDay }: DateTimeButtonProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <MenuItem
        text={title}
        sub={isDay ? writeDay(value) : writeFullMoment(value)}
        right={<RightActionIcon />}
        onPress={() => setOpen(true)}
      />
      <CalendarPickerModal
        isVisible={isOpen}
        setIsVisible={setOpen}
        showTimePicker={!isDay}
        initialDate={formatDate(value, isDay ? 'YYYY-MM-DD' : 'YYYY-MM-DD HH:mm:ss')}
        onValueChange={(_text, date) => onChange(date)}
      />
    </>
  );
}

interface TimeButtonProps {
  title: string;
  /** minutes after midnight */
  value: number;
  onChange: (value: number) => void;
}

/** A time of day; a tap on it opens the clock. */
export function TimeButtonTTlock({ title, value, onChange }: TimeButtonProps) {
  const [isOpen, setOpen] = useState(false);
  const time = clockOf(value);
  return (
    <>
      <MenuItem text={title} sub={time} right={<RightActionIcon />} onPress={() => setOpen(true)} />
      <SingleTimePicker
        isVisible={isOpen}
        setIsVisible={setOpen}
        title={title}
        initialTime={time}
        onValueChange={(chosen) => {
          const [hours = 0, minutes = 0] = chosen.split(':').map(Number);
          onChange(hours * 60 + minutes);
        }}
      />
    </>
  );
}
