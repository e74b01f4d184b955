import { renderHook } from '@testing-library/react-native';
import { answer, useAsker } from './asker';

test('a choice goes to the one who has asked for it, as he is by then, until he is gone', () => {
  const taken: string[] = [];
  const ask = (name: string) =>
    renderHook(
      ({ round }: { round: number }) =>
        useAsker((choice: string) => taken.push(`${name} ${round} ${choice}`)),
      {
        initialProps: { round: 1 },
      },
    );
  const [lamp, fan] = [ask('lamp'), ask('fan')];
  lamp.rerender({ round: 2 });
  answer(lamp.result.current, 'on');
  answer(fan.result.current, 'off');
  lamp.unmount();
  answer(lamp.result.current, 'late');
  expect(taken).toEqual(['lamp 2 on', 'fan 1 off']);
});
