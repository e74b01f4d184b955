import { act, render } from '@testing-library/react-native';
import { RootNavigator } from '../../app/navigation/RootNavigator';
import { returnResult } from '../../app/navigation/screenResult';
import type { DeviceRecord } from '../../app/records';
import { scenesOf } from '../../device/family/family';
import { features } from '../../features';
import { install } from '../../install';
import type { PickerRequest } from './ChoiceSheet';
import { useActionPicker } from './useActionPicker';

install(features);

let pickAction: (request: PickerRequest) => void;
function Picker() {
  const picker = useActionPicker();
  pickAction = picker.pickAction;
  return picker.sheet;
}

const airConditioner = { root_type: 'irchild', category: { id: 1 }, brand: { id: 12 } };
test.each([
  ['air conditioner', airConditioner, { power: 1, temp: 24, mode: 1, fan: 1 }],
  ['television', { root_type: 'irchild', category: { id: 2 } }, 'power'],
  ['ceiling fan', { root_type: 'fanoemdc' }, { mode: 1, lv: 2 }],
  ['bathroom controller', { root_type: 'radawc' }, [1, 2, 2, 2, 2]],
])('chooses an action on the own page of a device: %s', async (_, record, choice) => {
  const device = { id: '1', name: 'It', ...record } as unknown as DeviceRecord;
  const from = scenesOf(device).actions;
  if (!from?.openPicker) throw new Error('It has no page');
  const opened: { resultHandle?: string }[] = [];
  const open = (_: unknown, params: unknown) => void opened.push(params as object);
  jest.spyOn(RootNavigator, 'navigate').mockImplementation(open as never);
  jest.spyOn(RootNavigator, 'push').mockImplementation(open as never);
  const onChoose = jest.fn();
  render(<Picker />);
  await act(async () => pickAction({ device, from, value: undefined, onChoose }));
  await act(async () => returnResult(opened[0]?.resultHandle as never, choice));
  expect(onChoose).toHaveBeenCalledWith(choice);
});
