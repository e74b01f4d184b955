import { act, render, screen } from '@testing-library/react-native';
import { app } from '../../app/feature';
import { install } from '../../install';
import { Covered } from '../pages/covered';
import { TextView } from '../TextView';
import { AppModal } from './AppModal';

install([app]);
const onHidden = jest.fn();
const dialog = (isVisible: boolean, isCovered: boolean) => (
  <Covered value={isCovered}>
    <AppModal isVisible={isVisible} onHidden={onHidden}>
      <TextView text="Delete?" />
    </AppModal>
  </Covered>
);
const isShown = () => screen.queryByText('Delete?') !== null;

test('a dialog is hidden while another page covers its own, and can end meanwhile', async () => {
  jest.useFakeTimers();
  await render(dialog(true, false));
  const change = async (...state: Parameters<typeof dialog>) => {
    await screen.rerender(dialog(...state));
    await act(async () => jest.advanceTimersByTime(1000));
    return isShown();
  };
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
