import { act, screen } from '@testing-library/react-native';

// Mocks of the native camera modules for tests: they record all calls, and tests emit their events.

export const calls: unknown[][] = [];
const listeners: [string, (payload: unknown) => void][] = [];
/** Modules that this build doesn't contain. */
export const missing = new Set(['RNVizoTour']);

const moduleCalled = (name: string) =>
  new Proxy(
    {},
    {
      get: (_, operation) =>
        operation === 'addListener'
          ? (event: string, listener: () => void) => {
              const entry: [string, () => void] = [`${name} ${event}`, listener];
              listeners.push(entry);
              return { remove: () => listeners.splice(listeners.indexOf(entry), 1) };
            }
          : (...args: unknown[]) => void calls.push([name, operation, ...args]),
    },
  );

export const expo = {
  requireOptionalNativeModule: (name: string) => (missing.has(name) ? null : moduleCalled(name)),
  requireNativeView: (name: string) => {
    const { createElement, useImperativeHandle } = jest.requireActual('react');
    return ({ ref, ...props }: { ref?: unknown }) => {
      useImperativeHandle(ref, () => moduleCalled(name));
      return createElement('View', { ...props, testID: name });
    };
  },
};

export const emitFromView = (view: string, event: string, key: unknown) =>
  act(() => screen.getByTestId(view).props[event]({ nativeEvent: { key } }));

/** Emits an event after the pending request has been sent. */
export async function emit(event: string, payload: unknown) {
  await new Promise((ready) => setImmediate(ready));
  for (const [name, listener] of [...listeners]) if (name === event) listener(payload);
}
