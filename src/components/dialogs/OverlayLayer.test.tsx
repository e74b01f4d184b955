import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { TextInput } from 'react-native';
import { app } from '../../app/feature';
import { install } from '../../install';
import { Covered } from '../pages/covered';
import { TextView } from '../TextView';
import { AppModal } from './AppModal';
import { useKeptState } from './useKeptState';

install([app]);
const onHidden = jest.fn();
function Field() {
  const [text, setText] = useKeptState('name', 'Hall');
  return <TextInput aria-label="Name" value={text} onChangeText={setText} />;
}
const dialog = (isVisible: boolean, isCovered: boolean) => (
  <Covered value={isCovered}>
    <AppModal isVisible={isVisible} onHidden={onHidden}>
      <TextView text="Delete?" />
      <Field />
    </AppModal>
  </Covered>
);
const isShown = () => screen.queryByText('Delete?') !== null;

const change = async (...state: Parameters<typeof dialog>) => {
  await screen.rerender(dialog(...state));
  await act(async () => jest.advanceTimersByTime(1000));
  return isShown();
};
beforeEach(() => jest.useFakeTimers());

test('a dialog keeps what the user has entered while another page covers it, but not after closing', async () => {
  await render(dialog(true, false));
  await act(async () => jest.advanceTimersByTime(1000));
  await fireEvent.changeText(screen.getByLabelText('Name'), 'Kitchen');
  await change(true, true);
  await change(true, false);
  expect(screen.getByLabelText('Name').props.value).toBe('Kitchen');
  await change(false, false);
  await change(true, false);
  expect(screen.getByLabelText('Name').props.value).toBe('Hall');
});

test('a dialog is hidden while another page covers its own, and can end meanwhile', async () => {
  await render(dialog(true, false));
  onHidden.mockClear();
  expect(await change(true, true)).toBe(false);
  expect(await change(true, false)).toBe(true);
  expect(onHidden).not.toHaveBeenCalled();
  await change(true, true);
  expect(await change(false, true)).toBe(false);
  expect(onHidden).toHaveBeenCalledTimes(1);
  expect(await change(false, false)).toBe(false);
  // A question about a page that can't be closed because of unsaved changes appears above the pages that cover it.
  await change(false, true);
  expect(await change(true, true)).toBe(true);
});
