import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { app } from '../../app/feature';
import * as phone from '../../app/helpers/phone';
import { DataProvider } from '../../app/server/DataProvider';
import { WIDTH_SCREEN } from '../../app/theme/metrics';
import { TextView } from '../../components/TextView';
import { install } from '../../install';
import { store } from '../feature';
import { SlidingRow } from './SlidingRow';

install([app, store]);

test('on iPhones, products that do not fit move on automatically, and the first follows the last', async () => {
  jest.useFakeTimers();
  jest.replaceProperty(phone, 'isIos', true);
  const names = ['a', 'b', 'c', 'd'];
  render(
    <DataProvider>
      <SlidingRow slot={WIDTH_SCREEN / 2.3} count={names.length}>
        {names.map((name) => (
          <TextView key={name} text={name} />
        ))}
      </SlidingRow>
    </DataProvider>,
  );
  fireEvent(screen.root, 'layout', { nativeEvent: { layout: { width: WIDTH_SCREEN } } });
  const hidden = () => names.filter((name) => !screen.queryByText(name)).join('');
  const seen = [hidden()];
  for (let turn = 0; turn < 4; turn++) {
    // The rest and the animation.
    await act(() => jest.advanceTimersByTimeAsync(5800));
    seen.push(hidden());
  }
  expect(seen).toEqual(['d', 'a', 'b', 'c', 'd']);
});
