import type { GrowingPageComponent } from './types';

export const GrowingPage: GrowingPageComponent = () => null;
