import { padNumber } from '../../app/helpers/values';
import { WheelDialog, type WheelDialogProps } from './WheelDialog';

const numbersBelow = (count: number) =>
  Array.from({ length: count }, (_, index) => padNumber(index));

/** Chooses a time in seconds: less than an hour, unless the current value is longer. */
export const DelayTimePickerModal = (props: WheelDialogProps<number>) => (
  <WheelDialog
    {...props}
    step={40}
    fling={[1000, 10]}
    wheels={(time, change) => {
      const [minutes, seconds] = [Math.floor(time / 60), time % 60];
      return [
        {
          name: 'minute',
          selected: minutes,
          entries: numbersBelow(Math.max(60, Math.floor(props.value / 60) + 1)),
          onChange: (next) => change(next * 60 + seconds),
        },
        {
          name: 'second',
          entries: numbersBelow(60),
          selected: seconds,
          onChange: (next) => change(minutes * 60 + next),
        },
      ];
    }}
  />
);
