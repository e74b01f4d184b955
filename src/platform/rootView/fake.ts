import type { RootView } from './types';

export const rootView = { setColor() {} } satisfies RootView;
