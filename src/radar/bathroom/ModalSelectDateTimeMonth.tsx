import { useState } from 'react';
import { padNumber } from '../../app/helpers/values';
import { translate } from '../../app/texts/translate';
import { ModalAction } from '../../components/ModalAction';
import { NumberWheels } from './NumberWheels';
import { type DayOfYear, daysInMonth } from './seasons';

const upTo = (last: number) => Array.from({ length: last }, (_, index) => padNumber(index + 1));

interface ModalSelectDateTimeMonthProps {
  isVisible: boolean;
  onHind: () => void;
  title: string;
  value: DayOfYear;
  onConfirm: (date: DayOfYear) => void;
}

/** Asks for a day of the year. */
export function ModalSelectDateTimeMonth(props: ModalSelectDateTimeMonthProps) {
  const { isVisible, onHind, title, value, onConfirm } = props;
  const [{ day, month }, setDate] = useState(value);
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) setDate(value);
  }
  const save = () => {
    onConfirm({ day, month });
    onHind();
  };
  return (
    <ModalAction
      isVisible={isVisible}
      title={title}
      yesText={translate('save')}
      onYes={save}
      onHind={onHind}
    >
      <NumberWheels
        step={30}
        throwing={[800, 8]}
        wheels={[
          {
            ...{ name: 'day', entries: upTo(daysInMonth(month)), selected: day - 1 },
            onChange: (index) => setDate({ day: index + 1, month }),
          },
          {
            ...{ name: 'month', entries: upTo(12), selected: month - 1 },
            onChange: (index) =>
              setDate({ day: Math.min(day, daysInMonth(index + 1)), month: index + 1 }),
          },
        ]}
      />
    </ModalAction>
  );
}
