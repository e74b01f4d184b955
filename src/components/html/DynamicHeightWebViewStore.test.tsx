import { render, screen } from '@testing-library/react-native';
import { app } from '../../app/feature';
import { install } from '../../install';
import { AutoHeightPage } from '../../platform/autoHeightPage';
import { phoneInfo } from '../../platform/phoneInfo';
import { components } from '../feature';
import { DynamicHeightWebViewStore } from './DynamicHeightWebViewStore';

install([app, components]);

test('on old phones, a collapsed long description shows only its start', () => {
  jest.replaceProperty(phoneInfo, 'os', 'android');
  jest.replaceProperty(phoneInfo, 'apiLevel', 29);
  const onLong = jest.fn();
  const description = '<img height="1000">'.repeat(3);
  const view = (showMore: boolean) => (
    <DynamicHeightWebViewStore description={description} showMore={showMore} onLong={onLong} />
  );
  const { rerender } = render(view(false));
  const pieces = () => screen.UNSAFE_getAllByType(AutoHeightPage).length;
  expect(pieces()).toBe(1);
  expect(onLong).toHaveBeenCalled();
  rerender(view(true));
  expect(pieces()).toBe(3);
});
