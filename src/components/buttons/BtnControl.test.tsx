import { act, render, screen } from '@testing-library/react-native';
import { DataProvider } from '../../app/server/DataProvider';
import { features } from '../../features';
import { install } from '../../install';
import { BtnControl } from './BtnControl';

test('ignores taps for a moment after its action has changed', () => {
  install(features);
  jest.useFakeTimers();
  const button = (label: string) => <BtnControl icon="lock" label={label} onPress={() => {}} />;
  const { rerender } = render(button('Lock'), { wrapper: DataProvider });
  act(() => jest.advanceTimersByTime(1000));
  expect(screen.queryByTestId('shield')).toBeNull();
  rerender(button('Unlock'));
  expect(screen.getByTestId('shield')).toBeTruthy();
});
