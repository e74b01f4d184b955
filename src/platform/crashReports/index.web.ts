import { report } from './send';
import type { CrashReports } from './types';

export const crashReports = {
  report,
  onUnhandled(listener) {
    window.addEventListener('error', ({ error }) => listener(error));
    window.addEventListener('unhandledrejection', ({ reason }) => listener(reason));
  },
} satisfies CrashReports;
