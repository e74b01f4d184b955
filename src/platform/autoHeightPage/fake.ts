import type { AutoHeightPageComponent } from './types';

export const AutoHeightPage: AutoHeightPageComponent = () => null;
