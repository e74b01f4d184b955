import { act, render, screen } from '@testing-library/react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { Zoomable } from './Zoomable';

interface Worklet {
  __initData: { code: string };
}
/** Calls a function as on phones, whose UI thread only gets its code and the variables that are used in its body. */
const callOnUiThread = (worklet: Worklet, ...args: unknown[]) =>
  // biome-ignore lint/security/noGlobalEval: phones do the same
  eval(`(${worklet.__initData.code})`).apply(worklet, args);

test('phones can end a pinch', async () => {
  const onZoomChange = jest.fn();
  render(
    <Zoomable width={100} height={100} onZoomChange={onZoomChange}>
      {null}
    </Zoomable>,
  );
  const [, { gestures }] = screen.UNSAFE_getByType(GestureDetector).props.gesture.gestures;
  const { settle } = gestures[0].handlers.onEnd.__closure;
  await act(async () => callOnUiThread(settle, 2));
  expect(onZoomChange).toHaveBeenCalledWith(true);
});
