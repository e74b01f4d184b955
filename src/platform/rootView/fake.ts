import type { RootView } from './types';

export const rootView = { setColor() {}, keepFieldInSight() {} } satisfies RootView;
