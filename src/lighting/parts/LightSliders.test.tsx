import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { DeviceRecord } from '../../app/records';
import { DataProvider } from '../../app/server/DataProvider';
import { translate } from '../../app/texts/translate';
import { features } from '../../features';
import { install } from '../../install';
import { lampTimers } from '../timers';
import { LightSliders } from './LightSliders';

install(features);

test('a step that sets brightness and warmth can be limited to one of them', async () => {
  const lamp = { id: '1', root_type: 'dled' } as DeviceRecord;
  const onChange = jest.fn();
  const sliders = (value: object) => (
    <DataProvider>
      <LightSliders device={lamp} from={lampTimers} value={value} onChange={onChange} />
    </DataProvider>
  );
  const removeButton = (name: string) =>
    screen.queryByRole('button', { name: translate('editor.remove', { name }) });
  const { rerender } = render(sliders({ pcn: 40, color: 70 }));
  await act(async () => {});
  fireEvent.press(removeButton(translate('DriverLed.brightness')) as never);
  expect(onChange).toHaveBeenCalledWith({ color: 70 });
  rerender(sliders({ color: 70 }));
  // A step must change something.
  expect(removeButton(translate('DriverLed.warmth'))).toBeNull();
});
