import { fireEvent, render, screen } from '@testing-library/react-native';
import { getTheme } from '../../app/theme/palette';
import { CustomSlider } from './CustomSlider';

// On phones, shared values keep returning the old value until the UI thread has received the new one.
jest.mock('react-native-reanimated', () => ({
  __esModule: true,
  ...jest.requireActual('react-native-reanimated'),
  useSharedValue: (value: unknown) =>
    Object.defineProperty({}, 'value', { get: () => value, set() {} }),
}));

test('a screen reader action sends the new value', () => {
  const finish = jest.fn();
  render(
    <CustomSlider
      value={50}
      min={0}
      max={100}
      showIcon={false}
      sliderLength={200}
      theme={getTheme('light_theme')}
      onValueChangeFinish={finish}
    />,
  );
  fireEvent(screen.getByRole('slider'), 'accessibilityAction', {
    nativeEvent: { actionName: 'increment' },
  });
  expect(finish).toHaveBeenCalledWith(55);
});
