import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { appStore, installSlices } from '../../app/store';
import { themeReducer } from '../../app/theme/theme';
import { TextView } from '../TextView';
import { Carousel } from './Carousel';

installSlices({ theme: themeReducer as never });
beforeEach(() => jest.useFakeTimers());

const pages = ['one', 'two', 'three'];
const carousel = (data: string[], isPlaying = true) => (
  <Provider store={appStore as never}>
    <Carousel
      data={data}
      renderPage={(page) => <TextView text={page} />}
      keyOf={(page) => page}
      height={80}
      isPlaying={isPlaying}
      testID="carousel"
    />
  </Provider>
);
const show = (...given: Parameters<typeof carousel>) => {
  const { rerender } = render(carousel(...given));
  const nativeEvent = { layout: { width: 300 } };
  fireEvent(screen.getByTestId('carousel'), 'layout', { nativeEvent });
  return (...next: Parameters<typeof carousel>) => rerender(carousel(...next));
};
const visible = () => pages.filter((page) => screen.queryByText(page));
/** until a page has come by itself */
const wait = () => act(() => jest.advanceTimersByTimeAsync(7800));

test('pages come by themselves, and after the last one the first', async () => {
  show(pages);
  const seen = [visible()];
  for (let turn = 0; turn < 3; turn++) {
    await wait();
    seen.push(visible());
  }
  expect(seen).toEqual([['one'], ['two'], ['three'], ['one']]);
});

test('it stands still while nobody looks, and goes back to the only page that is left', async () => {
  const change = show(pages, false);
  await wait();
  expect(visible()).toEqual(['one']);
  change(pages);
  await wait();
  expect(visible()).toEqual(['two']);
  change(['one']);
  await wait();
  expect(visible()).toEqual(['one']);
});

test('the page that shows stays when others come before it', async () => {
  const change = show(['two', 'three']);
  change(pages);
  await act(() => jest.advanceTimersByTimeAsync(100));
  expect(visible()).toEqual(['two']);
  await wait();
  expect(visible()).toEqual(['three']);
});

test('narrow pages stand side by side, and all that show can be reached', async () => {
  const names = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i'];
  render(
    <Provider store={appStore as never}>
      <Carousel
        data={names}
        renderPage={(page) => <TextView text={page} />}
        height={80}
        pageWidth={110}
        gap={10}
        testID="carousel"
      />
    </Provider>,
  );
  fireEvent(screen.getByTestId('carousel'), 'layout', { nativeEvent: { layout: { width: 300 } } });
  const shown = () => names.filter((name) => screen.queryByText(name)).join('');
  expect(shown()).toBe('abc');
  await wait();
  expect(shown()).toBe('bcd');
});
