import { report } from './send';
import type { CrashReports } from './types';

type Handler = (error: unknown, isFatal?: boolean) => void;
/** Globals of React Native and its JavaScript engine */
const engine = globalThis as unknown as {
  ErrorUtils?: { getGlobalHandler(): Handler; setGlobalHandler(handler: Handler): void };
  HermesInternal?: {
    enablePromiseRejectionTracker?(options: {
      allRejections: boolean;
      onUnhandled: (id: number, error: unknown) => void;
    }): void;
  };
};

export const crashReports = {
  report,
  onUnhandled(listener) {
    const before = engine.ErrorUtils?.getGlobalHandler();
    engine.ErrorUtils?.setGlobalHandler((error, isFatal) => {
      listener(error);
      before?.(error, isFatal);
    });
    // During development, React Native shows unhandled errors itself.
    if (!__DEV__)
      engine.HermesInternal?.enablePromiseRejectionTracker?.({
        allRejections: true,
        onUnhandled: (_, error) => listener(error),
      });
  },
} satisfies CrashReports;
