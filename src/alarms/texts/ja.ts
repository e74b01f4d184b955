import type { en } from './en';

export const ja: { [key in keyof typeof en]?: string } = {};
