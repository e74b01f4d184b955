import type { en } from './en';

export const lo: { [key in keyof typeof en]?: string } = {};
