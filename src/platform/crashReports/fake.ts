import type { CrashReports } from './types';

export const reported: string[] = [];

export const crashReports = {
  report: (_address, message) => void reported.push(message),
  onUnhandled: () => {},
} satisfies CrashReports;
