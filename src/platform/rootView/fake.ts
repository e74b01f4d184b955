import type { RootView } from './types';

export const rootView = { setColor() {}, setLanguage() {} } satisfies RootView;
