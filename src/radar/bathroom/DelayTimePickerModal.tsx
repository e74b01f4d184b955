import { useState } from 'react';
import { padNumber } from '../../app/helpers/values';
import { translate } from '../../app/texts/translate';
import { ModalAction } from '../../components/ModalAction';
import { NumberWheels } from './NumberWheels';

const upTo = (count: number) => Array.from({ length: count }, (_, index) => padNumber(index));

interface DelayTimePickerModalProps {
  isVisible: boolean;
  onHind: () => void;
  title: string;
  /** seconds to begin with */
  value: number;
  onSave: (seconds: number) => unknown;
}

/** Asks for a length of time of less than an hour; a longer one that is already kept stays possible. */
export function DelayTimePickerModal(props: DelayTimePickerModalProps) {
  const { isVisible, onHind, title, value, onSave } = props;
  const [time, setTime] = useState(value);
  const [wasVisible, setWasVisible] = useState(false);
  if (isVisible !== wasVisible) {
    setWasVisible(isVisible);
    if (isVisible) setTime(value);
  }
  const minutes = Math.floor(time / 60);
  const seconds = time % 60;
  const save = () => {
    onSave(minutes * 60 + seconds);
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
        step={40}
        throwing={[1000, 10]}
        wheels={[
          {
            ...{ name: 'minute', selected: minutes },
            entries: upTo(Math.max(60, Math.floor(value / 60) + 1)),
            onChange: (next) => setTime(next * 60 + seconds),
          },
          {
            ...{ name: 'second', entries: upTo(60), selected: seconds },
            onChange: (next) => setTime(minutes * 60 + next),
          },
        ]}
      />
    </ModalAction>
  );
}
